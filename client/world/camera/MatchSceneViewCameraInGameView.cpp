#include "client/world/camera/MatchSceneViewCameraInGameView.h"

#include <utility>

#include "engine/scene/SceneObject.h"

REGISTER_CLASS(MatchSceneViewCameraInGameView, engine::Component);

static constexpr float kDrawnBackDistance = 200;

void MatchSceneViewCameraInGameView::OnStart() {
  if (!target) target = Owner().Get<engine::Camera>();
  if (target) origPosition = target->Owner().Position();
}

void MatchSceneViewCameraInGameView::OnUpdate() {
  if (!target || enableMatching == origT.has_value()) return;
  if (enableMatching) {
    origT = {target->Owner().Position(), target->Owner().Rotation()};
  } else {
    RestoreOriginalTransform();
  }
}

void MatchSceneViewCameraInGameView::OnDisable() {
  enableMatching = false;
  RestoreOriginalTransform();
}

void MatchSceneViewCameraInGameView::RestoreOriginalTransform() {
  const auto pose = std::exchange(origT, std::nullopt);
  if (!pose || !target) return;
  target->Owner().SetPosition(pose->position);
  target->Owner().SetRotation(pose->rotation);
}

void MatchSceneViewCameraInGameView::OnZoomChanged(float value) {
  if (enableMatching || !target) return;
  target->Owner().SetPosition(origPosition - target->Owner().Forward() * (value * kDrawnBackDistance));
}
