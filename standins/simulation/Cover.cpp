// How units take cover in buildings of their side.

#include "standins/simulation/Turn.h"

namespace Simulation {

using namespace SimBridge;

bool DeployRules::IsInReach(const Kind& kind, Point position, const Kind& cover, Point coverPosition) {
  // The reach runs from the unit's centre to the edge of the cover, so a reach of 3 m and a cover
  // radius of 2 m accept centres up to 5 m apart.
  return Rules::CanEnter(kind, cover) &&
         DistanceSquared(position, coverPosition) <= SquareOf(std::int64_t{kind.coverReach} + cover.radius);
}

// Chooses the first cover in reach that has room.
void Turn::ChooseCover(Entity& entity) {
  for (const Entity& cover : state_.entities) {
    const Kind& kind = KindOf(cover);
    const bool isOwn = state_.AreFriends(entity.player, cover.player) && cover.IsAlive();
    if (!isOwn || !DeployRules::IsInReach(KindOf(entity), entity.position, kind, cover.position)) continue;
    // This also rejects kinds without any capacity, because a count of 0 is already at their
    // limit.
    if (state_.CountUnitsIn(cover.id) >= kind.capacity) continue;
    entity.cover = cover.id;
    return;
  }
}

// Returns true only while the unit is still walking to its cover; Act then skips targets and
// attacks for this frame.
bool Turn::GoToCover(Entity& entity) {
  constexpr std::int32_t kStep = kMeter;
  const Entity* cover = state_.Find(entity.cover);
  // A unit that changes sides loses its claim here, just as when the cover falls.
  if (!cover || !cover->IsAlive() || !state_.AreFriends(entity.player, cover->player)) {
    LeaveCover(entity);
    return false;
  }
  if (entity.IsSheltered()) return false;
  const std::int64_t entryDistance = std::int64_t{KindOf(entity).radius} + KindOf(*cover).radius + kStep;
  if (DistanceSquared(entity.position, cover->position) > SquareOf(entryDistance)) {
    MoveToward(entity, *cover);
    return true;
  }
  entity.position = cover->position;
  WaitInCover(entity, /*isFighting=*/true);
  return false;
}

void Turn::WaitInCover(Entity& entity, bool isFighting) {
  constexpr std::int32_t kMaxIdleFrames = 8 * kFramesPerSecond;
  // Fighting refills the timer to eight seconds, and each idle frame takes one frame off.
  entity.shelterFramesLeft = isFighting ? kMaxIdleFrames : entity.shelterFramesLeft - 1;
  if (!entity.IsSheltered()) LeaveCover(entity);
}

void Turn::LeaveCover(Entity& entity) {
  constexpr std::int32_t kReach = 5 * kMeter;
  entity.cover = 0;
  entity.shelterFramesLeft = 0;
  // If nothing is free within 5 m, the unit stays where it is.
  entity.position = map_.NearestFreePosition(entity.position, KindOf(entity).isAir, kReach).value_or(entity.position);
}

}  // namespace Simulation
