/*
 * Converts an object's area on the ground from world units to a rectangle of whole cells.
 */
#include "client/region/scene/GridPatch.h"

#include "client/region/data/RegionViewUtils.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(GridPatch, engine::Component);

engine::Rect GridPatch::GetRect() const {
  constexpr float kCell = RegionViewUtils::WORLD_UNITS_PER_REGION_POS_UNIT;
  const engine::Vector3 position = Owner().Position();
  const engine::Vector3 scale = Owner().LossyScale();
  const engine::Vector2 center = engine::Vector2(position.x, position.z) + offset;
  // The absolute value keeps mirrored objects from getting a negative size. With cells of 2 units,
  // center 5 and size 4 span 3 to 7, which is 1.5 to 3.5 in cells and is widened to 1 to 4.
  const engine::Vector2 halfSize = glm::abs(size * engine::Vector2(scale.x, scale.z)) * 0.5f;
  const engine::Vector2 from = glm::floor((center - halfSize) / kCell);
  const engine::Vector2 to = glm::ceil((center + halfSize) / kCell);
  return {from.x, from.y, to.x - from.x, to.y - from.y};
}
