/*
 * Keeps two baselines for one camera: the position at Init, from which zooming is measured, and
 * the pose at the first switch to matching, which returns when matching ends or the component is
 * disabled. Zooming is ignored while matching is on.
 */
#include "client/world/camera/MatchSceneViewCameraInGameView.h"

#include "engine/core/SetIfChanged.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(MatchSceneViewCameraInGameView, engine::Component);

static constexpr float kDrawnBackDistance = 200;

void MatchSceneViewCameraInGameView::Init() {
  if (!target) target = Owner().Get<engine::Camera>();
  if (target) origPosition = target->Owner().Position();
  isStarted = true;
}

void MatchSceneViewCameraInGameView::CheckStateChanged() {
  if (!isStarted || !engine::SetIfChanged(enableMatching, _enableMatching)) return;
  if (enableMatching) {
    CaptureOrigTransform();
  } else {
    RestoreOriginalTransform();
  }
}

void MatchSceneViewCameraInGameView::OnDisable() {
  // `_enableMatching` stays as it is, so if it is set, the first update after enabling sees a
  // difference and starts matching again.
  enableMatching = false;
  RestoreOriginalTransform();
}

void MatchSceneViewCameraInGameView::CaptureOrigTransform() {
  if (!origT && target) origT = {target->Owner().Position(), target->Owner().Rotation()};
}

void MatchSceneViewCameraInGameView::RestoreOriginalTransform() {
  if (!origT || !target) return;
  target->Owner().SetPosition(origT->position);
  target->Owner().SetRotation(origT->rotation);
}

void MatchSceneViewCameraInGameView::OnZoomChanged(float value) {
  if (enableMatching || !target) return;
  target->Owner().SetPosition(origPosition - target->Owner().Forward() * (value * kDrawnBackDistance));
}
