#pragma once

#include <vector>

#include "client/core/simulation/FrameRecord.h"
#include "engine/scene/SceneObject.h"

// Lets a finger move its object over the ground. The object needs a collider.
class PositionMarker : public engine::Component {
 public:
  std::vector<SimBridge::ePathFlags> pathFlags;  // surfaces on which a unit that starts here can move

  static void describe(auto& type) { Fields<&PositionMarker::pathFlags>(type); }

 protected:
  void OnUpdate() override;

 private:
  void OnPointerDown();
  void OnPointerDrag();

  engine::Vector3 startPoint{0};  // position on the screen, and distance from the camera
  engine::Vector3 offset{0};      // from the finger to the object
  bool isHeld_ = false;
};
