/*
 * Adapts models to the state of a camera, in three independent components. Two of them subscribe
 * to a camera store and act when it reports a change; they unsubscribe in OnDestroy, so that the
 * store doesn't call a destroyed component. ZoomLevelVisibility instead reads the zoom in each
 * frame, because its growing and shrinking advance by one step per call.
 */
#include "client/world/render/CameraLOD.h"

#include "client/region/RegionManager.h"
#include "client/world/camera/WorldCameraStore.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layers.h"

using engine::SceneObject;

REGISTER_CLASS(SetLayerByWorldCameraMode, engine::Component);
REGISTER_CLASS(NearFarLOD, engine::Component);
REGISTER_CLASS(ZoomLevelVisibility, engine::Component);

// ---- Layers by the map camera's mode

void SetLayerByWorldCameraMode::OnStart() {
  std::vector<engine::MeshRenderer*> found;
  // The list is built once, so inactive renderers are included; they would otherwise be on the
  // wrong layer when activated later.
  Owner().GetAllInChildren(found, engine::Inactive::Included);
  for (const engine::MeshRenderer* renderer : found) renderers_.emplace_back(&renderer->Owner());
  WorldCameraStore::Instance().onChanged += {this, &SetLayerByWorldCameraMode::OnCameraModeChanged};
  // onChanged reports only later changes, so the current mode is applied by hand.
  OnCameraModeChanged();
}

void SetLayerByWorldCameraMode::OnDestroy() {
  WorldCameraStore::Instance().onChanged -= {this, &SetLayerByWorldCameraMode::OnCameraModeChanged};
}

void SetLayerByWorldCameraMode::OnCameraModeChanged() {
  const WorldCameraMode mode = WorldCameraStore::Instance().GetState()->mode;
  SetToLayer(engine::layers::Find(mode == WorldCameraMode::Local      ? localLayer
                                  : mode == WorldCameraMode::Strategy ? stratLayer
                                                                      : overviewLayer));
}

void SetLayerByWorldCameraMode::SetToLayer(int layer) {
  for (const auto& object : renderers_) {
    // Objects may have been destroyed since the start, and a negative layer leaves them where they
    // are.
    if (object && layer >= 0) object->SetLayer(layer);
  }
}

// ---- Details while the town's camera focuses on an object

void NearFarLOD::OnCreate() {
  UpdateLOD(RegionCameraMode::ZoomedIn);
  RegionCameraStore::Instance().onChanged += {this, &NearFarLOD::UpdateState};
}

void NearFarLOD::OnDestroy() { RegionCameraStore::Instance().onChanged -= {this, &NearFarLOD::UpdateState}; }

void NearFarLOD::UpdateLOD(RegionCameraMode newMode) {
  mode_ = newMode;
  // If both names refer to one object, the second call would undo the first and hide the model
  // while zoomed in.
  if (NearLOD == FarLOD) return;
  if (NearLOD) NearLOD->SetActive(mode_ == RegionCameraMode::ZoomedIn);
  if (FarLOD) FarLOD->SetActive(mode_ == RegionCameraMode::ZoomedOut);
}

// Zooming in on an object doesn't affect the others; zooming out affects all.
void NearFarLOD::UpdateState() {
  const auto camera = RegionCameraStore::Instance().GetState();
  const bool leaves = camera->mode == RegionCameraMode::ZoomedOut && mode_ == RegionCameraMode::ZoomedIn;
  if (camera->instanceId == Owner().InstanceId() || leaves) UpdateLOD(camera->mode);
}

// ---- Visibility by the town camera's zoom

void ZoomLevelVisibility::OnStart() {
  // Show overwrites the scale, so the original is kept as the base for all later sizes.
  if (target) origScale_ = target->LocalScale();
}

void ZoomLevelVisibility::OnUpdate() {
  const GroundCameraDirector* camera = RegionManager::ActiveCameraDirector();
  if (camera) Show(camera->CurrentZoomWithPen(), engine::time::Game());
}

void ZoomLevelVisibility::Show(float zoom, float time) {
  if (!target) return;
  // A zoom equal to the threshold counts as zoomed in: the target is visible then, or hidden with
  // `greater`.
  const bool isVisible = greater ? zoom > threshold : zoom <= threshold;
  if (engine::SetIfChanged(wasVisible_, isVisible)) {
    // With the default factor, a target at x = 200 follows 0.2 seconds after one at x = 0.
    const float delayedTime = time + target->Position().x * cooldownXOffsetFactor;
    // With the default of 3, the target appears at 1 + 3 = 4 times its size. Hiding starts from
    // the full size, 1.
    scaleMult_ = isVisible ? ScaleUpFactor : 1;
    spinupTime_ = isVisible ? delayedTime : 0;
    expireTime_ = !isVisible && cooldown > 0 ? delayedTime + cooldown : 0;
  }
  constexpr float kMinimum = 0.001f;
  const bool isWaiting = isVisible ? time <= spinupTime_ : time < expireTime_;
  // With a factor of 0.8, the excess goes 3, 2.4, 1.92 and so on. A shrinking target falls below
  // the minimum after 31 steps; the cutoff is needed because multiplying alone would take very
  // long to reach 0.
  if (!isWaiting) scaleMult_ = scaleMult_ > kMinimum ? scaleMult_ * scaleChangeFactor : 0;
  // While waiting, a target that is to appear stays inactive, and one that is to vanish stays
  // active at full size.
  target->SetActive(isVisible ? !isWaiting : scaleMult_ > kMinimum);
  const engine::Vector3 scale = origScale_ * (isVisible ? 1 + scaleMult_ : scaleMult_);
  if (target->IsActive()) target->SetLocalScale(scale);
}
