#pragma once

#include "client/world/camera/GroundCameraDirector.h"
#include "engine/core/Callback.h"

// Keeps a camera on something that moves, until the player drags it elsewhere.
class CameraFollowController : public engine::Component {
 public:
  using GetTargetPos = engine::Function<engine::Vector3>;  // asked each frame

  void Init(GroundCameraDirector& director) { rtsCamera = &director; }
  // Without a function the camera stays where it is. The function itself may call this with an empty one to stop; its
  // result is then ignored.
  void SetFollowTarget(GetTargetPos target);
  bool IsFollowing() const { return static_cast<bool>(getTargetPos); }

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  bool PlaceDummy();  // returns false if there is nothing left to follow

  engine::Ref<GroundCameraDirector> rtsCamera;
  GetTargetPos getTargetPos;
  engine::Ref<engine::SceneObject> dummyTransform;  // moves with the target; the camera follows it
};
