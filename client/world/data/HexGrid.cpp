/*
 * Finds the cell or ground position for points of the scene and the screen. Both screen
 * conversions go through GroundAt, which follows a ray from the map's camera to the ground plane.
 * It yields nothing without a camera or a hit, and each caller then picks its own fallback.
 */
#include "client/world/data/HexGrid.h"

#include <optional>

#include "client/rules/world/HexUtils.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/input/WorldMapInputHandler.h"

HexPos HexGrid::WorldToHex(const engine::Vector3& position) {
  // HexUtils works in units of HEX_SIZE: x = 17.32, z = 0 becomes 1.732, 0, which is cell {1, 0}.
  return WorldShared::HexUtils::WorldToHex({position.x / HEX_SIZE, position.z / HEX_SIZE});
}

HexPos HexGrid::GetClosestHex(const WorldShared::ContinentContext& context, const WorldShared::EntityData& entity) {
  return WorldShared::HexUtils::GetClosestHex(context, entity);
}

static std::optional<engine::Vector3> GroundAt(engine::Vector2 screenPos) {
  const engine::Camera* camera = WorldCameraStore::Instance().Camera();
  if (!camera) return {};
  const engine::Ray ray = camera->ScreenToRay(screenPos);
  const engine::Plane::Intersection ground = WorldMapInputHandler::GroundPlane.Intersect(ray);
  return ground.hit ? std::optional(ray.At(ground.distance)) : std::nullopt;
}

HexPos HexGrid::ScreenToHex(engine::Vector2 screenPos) {
  const auto ground = GroundAt(screenPos);
  return ground ? WorldToHex(*ground) : HexPos::Invalid;
}

engine::Vector3 HexGrid::ScreenToWorld(engine::Vector2 screenPos) {
  // The origin is a real position too, so a caller that must notice a miss needs ScreenToHex.
  return GroundAt(screenPos).value_or(engine::Vector3(0));
}
