// What the map camera looks at.
#include <optional>

#include "client/world/camera/CameraUtils.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Screen.h"
#include "engine/scene/SceneObject.h"

// Returns the point on the ground in the middle of the screen.
static std::optional<engine::Vector3> ViewedPlace() {
  const engine::Camera* camera = WorldCameraStore::Instance().Camera();
  if (!camera) return std::nullopt;
  const engine::Ray ray = camera->ViewportToRay({0.5f, 0.5f});
  const engine::Plane::Meeting ground = engine::Plane().Meet(ray);
  if (!ground.hit) return std::nullopt;
  return ray.At(ground.distance);
}

engine::Vector3 WorldViewUtils::WorldToUI(const Vector3& worldPosition) {
  const engine::Camera* camera = WorldCameraStore::Instance().Camera();
  const Vector3 middle(engine::screen::Width() / 2, engine::screen::Height() / 2, 0);
  const Vector3 onScreen = camera ? camera->WorldToScreen(worldPosition) : middle;
  const auto* uiCamera = CameraUtils::UICamera();
  return uiCamera ? uiCamera->ScreenToWorld({onScreen.x, onScreen.y, 0}) : Vector3(0);
}

HexPos WorldViewUtils::GetViewedHexPosition() {
  const auto place = ViewedPlace();
  return place ? HexGrid::WorldToHex(*place) : HexPos::Invalid;
}

std::int32_t WorldViewUtils::GetLookAtPositionHash() {
  const auto place = ViewedPlace();
  return place ? HexGrid::WorldToHex(*place).GetHashCode() : 0;
}

engine::Vector3 WorldViewUtils::GetWorldCameraPositionOffset() {
  const auto place = ViewedPlace();
  return place ? WorldCameraStore::Instance().Camera()->Owner().Position() - *place : Vector3(0);
}
