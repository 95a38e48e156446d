// How units take cover in buildings of their side.

#include "standins/simulation/Turn.h"

namespace Simulation {

using namespace SimBridge;

bool DeployRules::IsInReach(const Kind& kind, Point position, const Kind& cover, Point coverPosition) {
  return Rules::CanEnter(kind, cover) &&
         DistanceSquared(position, coverPosition) <= SquareOf(std::int64_t{kind.coverReach} + cover.radius);
}

// Chooses the first cover in reach that has room.
void Turn::ChooseCover(Entity& entity) {
  for (const Entity& cover : state_.entities) {
    const Kind& kind = KindOf(cover);
    const bool isOwn = state_.AreFriends(entity.player, cover.player) && cover.IsAlive();
    if (!isOwn || !DeployRules::IsInReach(KindOf(entity), entity.place, kind, cover.place)) continue;
    if (state_.CountIn(cover.id) >= kind.capacity) continue;
    entity.cover = cover.id;
    return;
  }
}

bool Turn::GoToCover(Entity& entity) {
  constexpr std::int32_t kStep = kMeter;
  const Entity* cover = state_.Find(entity.cover);
  if (!cover || !cover->IsAlive() || !state_.AreFriends(entity.player, cover->player)) {
    LeaveCover(entity);
    return false;
  }
  if (entity.IsSheltered()) return false;
  const std::int64_t door = std::int64_t{KindOf(entity).radius} + KindOf(*cover).radius + kStep;
  if (DistanceSquared(entity.place, cover->place) > SquareOf(door)) {
    March(entity, *cover);
    return true;
  }
  entity.place = cover->place;
  WaitInCover(entity, true);
  return false;
}

void Turn::WaitInCover(Entity& entity, bool isFighting) {
  constexpr std::int32_t kPatience = 8 * kFramesPerSecond;
  entity.shelterLeft = isFighting ? kPatience : entity.shelterLeft - 1;
  if (!entity.IsSheltered()) LeaveCover(entity);
}

void Turn::LeaveCover(Entity& entity) {
  constexpr std::int32_t kReach = 5 * kMeter;
  entity.cover = 0;
  entity.shelterLeft = 0;
  entity.place = map_.NearestPlace(entity.place, KindOf(entity).isAir, kReach).value_or(entity.place);
}

}  // namespace Simulation
