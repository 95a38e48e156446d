/*
 * Computes where an entity is drawn on its way between two hexes, and lets armies rise over
 * mountains. The ground position is interpolated from the progress of the movement, while the
 * height is simulated from frame to frame and kept per entity in entityHeights. That state
 * outlives the single calls, so OnWorldTransitionOut has to clear it when the world is left.
 */
#include "client/world/map/PathUtils.h"

#include <algorithm>
#include <cmath>

#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/rules/world/EntityLookup.h"
#include "client/rules/world/MovementUtils.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace {

struct EntityElevationState {
  std::int64_t lastFrame = 0;
  float lastTime = 0;
  float velY = 0;
  float height = 0;
  bool hasLeftMap = false;  // avoids repeated errors in the log
};
// Entries are added on the first request for an entity and stay until the world is left.
WorldShared::ById<EntityElevationState> entityHeights;

bool AreMountainsAhead(const WorldShared::ContinentContext& context, const engine::Vector3& from,
                       const engine::Vector3& to, bool& hasLeftMap) {
  const engine::Vector3 offset = to - from;
  const float length = glm::length(offset);
  const engine::Vector3 direction = length > 0 ? offset / length : engine::Vector3(0);
  constexpr float kStep = PathUtils::kLookaheadScaler * HexGrid::HALF_WIDTH / PathUtils::kLookAheadSteps;
  for (int i = 0; i <= PathUtils::kLookAheadSteps; ++i) {
    // Samples start at the army itself and stop at its destination, so mountains behind the
    // destination do not make it climb.
    const HexPos hex = HexGrid::WorldToHex(from + direction * std::min(length, static_cast<float>(i) * kStep));
    if (!WorldShared::ContinentUtils::IsValidPos(context, hex)) {
      // A position off the map has no biome to ask for. It is logged once per entity and skipped,
      // and the remaining samples still count.
      if (!hasLeftMap) engine::log::Error("CalcCurrentWorldPosition 2 invalidpos={}", hex.ToString());
      hasLeftMap = true;
    } else if (context.continent().GetBiomeAt(hex) == WorldShared::eBiome::Rock) {
      return true;
    }
  }
  return false;
}

// Slows down near the target height.
void MoveVertically(EntityElevationState& state, bool climbs) {
  using P = PathUtils;
  const float gap = std::abs((climbs ? P::kMaxHeight : P::kMinHeight) - state.height);
  const float time = engine::time::FrameTime();
  // Within the damping distance, the speed is the stored velocity scaled by the remaining gap: at
  // half the distance, half the velocity. The velocity itself only changes farther away.
  float speed = state.velY * gap / P::kSpeedDampingDist;
  if (gap >= P::kSpeedDampingDist) {
    state.velY += (climbs ? P::kAscendAccel : -P::kDescendAccel) * time;
    speed = state.velY = std::clamp(state.velY, -P::kMaxDescendSpeed, P::kMaxAscendSpeed);
  }
  state.height = std::clamp(state.height + speed * time, 0.f, P::kMaxHeight);
  // At either limit the velocity is dropped, so that the next climb or descent starts from rest.
  if (state.height <= 0 || state.height >= P::kMaxHeight) state.velY = 0;
}

// Returns the army's height, which changes only once per frame, no matter how many callers ask.
float UpdateHeight(const WorldShared::ContinentContext& context, const WorldShared::EntityData& entity,
                   const engine::Vector3& position, const engine::Vector3& end) {
  const float now = engine::time::Game();
  const std::int64_t frame = engine::time::FrameNumber();
  const auto [found, isNew] = entityHeights.try_emplace(entity.eid);
  EntityElevationState& state = found->second;
  // A second step in the same frame would move the army twice as fast. The check for a new entry
  // matters because lastFrame starts at 0, which could be the current frame.
  if (!isNew && state.lastFrame == frame) return state.height;
  // On the way to this tower the army flies regardless of the terrain, until IsNUEIslandComplete
  // holds.
  const bool isBoundForTower = entity.moveTargetId == "npc_controlPoint_kovant_nue" && !NUEUtils::IsNUEIslandComplete();
  const bool climbs = isBoundForTower || AreMountainsAhead(context, position, end, state.hasLeftMap);
  // After a pause the stored height is out of date, so the army appears at its target height at
  // once instead of visibly climbing or sinking there.
  if (isNew || state.lastTime + PathUtils::kElevationStateTimeout < now) {
    state.velY = 0;
    state.height = climbs ? PathUtils::kMaxHeight : 0;
  } else {
    MoveVertically(state, climbs);
  }
  state.lastTime = now;
  state.lastFrame = frame;
  return state.height;
}

}  // namespace

engine::Vector3 PathUtils::CalcCurrentWorldPosition(const WorldShared::ContinentContext& context,
                                                    const WorldShared::EntityData& entity) {
  const engine::Vector3 end = HexGrid::HexToWorld(entity.pos.next);
  const bool isShownArmy = entity.type == WorldShared::EntityType::Army && WorldViewUtils::IsVisible(context, entity);
  // Equal times mean that the entity is standing still. A visible army goes on nevertheless, so
  // that its height is still updated and it can descend after arriving.
  if (entity.pos.prevTS == entity.pos.nextTS && !isShownArmy) return end;
  const engine::Vector3 start =
      HexGrid::HexToWorld(entity.pos.prev) + HexGrid::ServerToWorld(entity.pos.offsetX, entity.pos.offsetY);
  const float progress = WorldShared::MovementUtils::GetProgress(context, entity);
  engine::Vector3 position = start + (end - start) * progress;
  // Replaces the interpolated height, so the simulated one alone decides how high the entity is.
  position.y = UpdateHeight(context, entity, position, end);
  return position;
}

// Also resets hasLeftMap, so that positions off the map are logged again in the next world.
void PathUtils::OnWorldTransitionOut() { entityHeights.clear(); }
