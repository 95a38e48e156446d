#pragma once

#include "client/world/camera/GroundCameraDirector.h"
#include "engine/core/Callback.h"

// Keeps a camera on a moving target, until the player drags the camera elsewhere.
class CameraFollowController : public engine::Component {
 public:
  using GetTargetPos = engine::Function<engine::Vector3>;  // called each frame

  void Init(GroundCameraDirector& director) { rtsCamera = &director; }
  // Follows the position that `target` returns. If `target` is empty, the camera stays where it is. `target` may itself
  // call SetFollowTarget({}) to stop; its result is then ignored.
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
