#pragma once

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"

// Tells where in the scene the player points. There may be several; all tell through the one Instance.
class TouchBehavior : public engine::Component {
 public:
  struct Events {
    Hux::Action<const engine::Vector3&> OnTouch;      // in each frame
    Hux::Action<const engine::Vector3&> NoTouch;      // the same, where nothing is; the point says nothing
    Hux::Action<const engine::Vector3&> OnTouchMove;  // the point is another one
  };
  static Events& Instance();

 protected:
  void OnUpdate() override;

 private:
  engine::Vector3 m_previousPosition{0};
};
