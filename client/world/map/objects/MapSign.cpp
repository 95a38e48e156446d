/*
 * Shrinks a sign to nothing while it lies under the HUD and grows it back afterwards, by moving a
 * fraction of the scale saved at creation a little each frame.
 */
#include "client/world/map/objects/MapSign.h"

#include <algorithm>
#include <utility>

#include "client/world/camera/WorldCameraStore.h"
#include "client/world/map/PanelPlace.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(MapSign, engine::Component);

void MapSign::OnCreate() { fullScale_ = Owner().LocalScale(); }

void MapSign::OnLateUpdate() {
  constexpr float kSeconds = 0.2f;
  constexpr engine::Vector2 kSize(40);  // in UI units, when seen from close up
  const engine::Camera* eye = WorldCameraStore::Instance().Camera();
  if (!eye) return;
  const engine::Vector2 point(eye->WorldToScreen(Owner().Position()));
  // A full change takes 0.2 seconds, so a frame of 0.05 seconds moves the fraction by 0.25.
  const float step = engine::time::UnscaledFrameTime() / kSeconds;
  const float share = std::clamp(visibleFraction_ + (PanelPlace::IsUnderHUD(point, kSize) ? -step : step), 0.f, 1.f);
  if (share != std::exchange(visibleFraction_, share)) Owner().SetLocalScale(fullScale_ * share);
}
