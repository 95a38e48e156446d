#pragma once

#include "engine/core/Math.h"
#include "engine/render/Camera.h"
#include "engine/scene/Component.h"

namespace Hux {

// Lets the player look at a scene with the camera of its object: a drag takes the ground along, a pinch or the wheel
// brings it nearer.
class LookAround : public engine::Component {
 public:
  engine::Vector3 center{0};  // the point of the ground that it looks at
  float distance = 20;
  float nearest = 8, farthest = 40;
  float reach = 10;           // how far the center may go from where it was
  float tilt = 35, turn = 0;  // in degrees: down to the ground, and around the center

  static void describe(auto& type) {
    type.field("center", &LookAround::center);
    type.field("distance", &LookAround::distance);
    type.field("nearest", &LookAround::nearest);
    type.field("farthest", &LookAround::farthest);
    type.field("reach", &LookAround::reach);
    type.field("tilt", &LookAround::tilt);
    type.field("turn", &LookAround::turn);
  }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  void Drag(engine::Vector2 from, engine::Vector2 to);
  void Glide();

  engine::Ref<engine::Camera> camera_;
  engine::Vector3 home_{0}, shownCenter_{0};  // what is shown follows gently
  float shownDistance_ = 0;
};

}  // namespace Hux
