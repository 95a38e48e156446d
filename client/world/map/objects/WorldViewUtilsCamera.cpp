// What the map camera looks at.
#include <optional>

#include "client/world/camera/CameraUtils.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Screen.h"
#include "engine/scene/SceneObject.h"

// Returns the point on the ground in the middle of the screen.
static std::optional<engine::Vector3> ViewedPosition() {
  // Null while the store has no camera, so callers have to handle a missing position.
  const engine::Camera* camera = WorldCameraStore::Instance().Camera();
  if (!camera) return std::nullopt;
  // Viewport coordinates run from 0 to 1, so 0.5 is the middle at any resolution.
  const engine::Ray ray = camera->ViewportToRay({0.5f, 0.5f});
  const engine::Plane::Intersection ground = engine::Plane().Intersect(ray);
  if (!ground.hit) return std::nullopt;
  return ray.At(ground.distance);
}

// Converts in two steps: the map camera gives the place on the screen, and the UI camera turns
// that into a UI position. Without a map camera the screen center is used; without a UI camera the
// result is the zero vector.
engine::Vector3 WorldViewUtils::WorldToUI(const Vector3& worldPosition) {
  const engine::Camera* camera = WorldCameraStore::Instance().Camera();
  const Vector3 screenCenter(engine::screen::Width() / 2, engine::screen::Height() / 2, 0);
  const Vector3 onScreen = camera ? camera->WorldToScreen(worldPosition) : screenCenter;
  const auto* uiCamera = CameraUtils::UICamera();
  // The depth from the map camera is dropped, since it means nothing to the UI camera.
  return uiCamera ? uiCamera->ScreenToWorld({onScreen.x, onScreen.y, 0}) : Vector3(0);
}

HexPos WorldViewUtils::GetViewedHexPosition() {
  const auto viewedPosition = ViewedPosition();
  return viewedPosition ? HexGrid::WorldToHex(*viewedPosition) : HexPos::Invalid;
}

std::int32_t WorldViewUtils::GetLookAtPositionHash() {
  const auto viewedPosition = ViewedPosition();
  return viewedPosition ? HexGrid::WorldToHex(*viewedPosition).GetHashCode() : 0;
}

engine::Vector3 WorldViewUtils::GetWorldCameraPositionOffset() {
  const auto viewedPosition = ViewedPosition();
  // The camera needs no check of its own here: ViewedPosition() returns a value only if it found
  // one.
  return viewedPosition ? WorldCameraStore::Instance().Camera()->Owner().Position() - *viewedPosition : Vector3(0);
}
