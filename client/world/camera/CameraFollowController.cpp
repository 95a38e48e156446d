/*
 * Lets the camera follow a position supplied by a callback. A helper object is moved to that
 * position in each update, and the camera director follows the object.
 */
#include "client/world/camera/CameraFollowController.h"

#include "client/fx/CurveManager.h"
#include "engine/scene/World.h"

void CameraFollowController::OnCreate() {
  dummyTransform = engine::SceneObject::Create("CameraFollowController_DummyTransform");
}

void CameraFollowController::OnDestroy() { engine::Destroy(dummyTransform); }

void CameraFollowController::SetFollowTarget(GetTargetPos target) {
  constexpr float kMoveSeconds = 1.5f;
  getTargetPos = std::move(target);
  // The helper has to be at the target before the camera sets off towards it.
  if (!rtsCamera || !PlaceDummy()) return;
  const engine::Curve& curve = CurveManager::Instance().ZoomInToTarget;
  rtsCamera->MoveToAndFollowTarget(dummyTransform.Get(), kMoveSeconds, rtsCamera->CurrentZoom(), curve, curve, {}, {},
                                   1, /*lockZoom=*/false, GroundCameraDirector::StopFollowTrigger::Drag);
}

void CameraFollowController::OnUpdate() { PlaceDummy(); }

bool CameraFollowController::PlaceDummy() {
  if (!getTargetPos || !dummyTransform) return false;
  const engine::Vector3 position = getTargetPos();
  // The callback may have cleared getTargetPos through SetFollowTarget({}), in which case its
  // position is dropped.
  if (!getTargetPos) return false;
  dummyTransform->SetPosition(position);
  return true;
}
