#include "client/world/data/HexGrid.h"

#include "client/rules/world/HexUtils.h"

HexPos HexGrid::WorldToHex(const engine::Vector3& place) {
  return WorldShared::HexUtils::WorldToHex({place.x / HEX_SIZE, place.z / HEX_SIZE});
}

HexPos HexGrid::GetClosestHex(const WorldShared::ContinentContext& context, const WorldShared::EntityData& entity) {
  return WorldShared::HexUtils::GetClosestHex(context, entity);
}
