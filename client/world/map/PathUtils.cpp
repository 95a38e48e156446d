#include "client/world/map/PathUtils.h"

#include "client/rules/world/MovementUtils.h"
#include "client/world/data/HexGrid.h"

engine::Vector3 PathUtils::CalcCurrentWorldPosition(const ClientContinentContext& context,
                                                    const WorldShared::EntityData& entity) {
  const WorldShared::EntityPosData& pos = entity.pos;
  const engine::Vector3 end = HexGrid::HexToWorld(pos.next);
  if (!WorldShared::MovementUtils::IsMoving(entity)) return end;
  const engine::Vector3 start = HexGrid::HexToWorld(pos.prev) + HexGrid::ServerToWorld(pos.offsetX, pos.offsetY);
  return engine::Lerp(start, end, WorldShared::MovementUtils::GetProgress(context, entity));
}
