// How those on the field move.

#include <algorithm>

#include "standins/simulation/Turn.h"

namespace Simulation {

using namespace SimBridge;

constexpr std::int32_t kFramesBetweenTurns = 5;

void Turn::March(Entity& entity, const Entity& target) {
  const Kind& kind = KindOf(entity);
  const bool looks =
      (static_cast<std::int32_t>(entity.id % kFramesBetweenTurns) + state_.frame) % kFramesBetweenTurns == 0;
  if (kind.isAir) {
    entity.waypoint = target.place;
  } else if (looks || DistanceSquared(entity.place, entity.waypoint) < SquareOf(kind.speed)) {
    entity.waypoint = map_.NextOnWay(entity.place, target.place, KindOf(target).radius);
  }
  const std::int64_t x = std::int64_t{entity.waypoint.x} - entity.place.x,
                     z = std::int64_t{entity.waypoint.z} - entity.place.z;
  const std::int64_t distance = Root(x * x + z * z);
  if (distance == 0) return;
  const std::int64_t step = std::min<std::int64_t>(kind.speed, distance);
  const Point before = entity.place;
  MoveTo(entity, kind,
         {static_cast<std::int32_t>(before.x + x * step / distance),
          static_cast<std::int32_t>(before.z + z * step / distance)});
  entity.faceX = static_cast<std::int32_t>(x);
  entity.faceZ = static_cast<std::int32_t>(z);
  entity.Set(kEF_Moving, entity.place != before);
}

// Along an obstacle where the way into it is barred.
void Turn::MoveTo(Entity& entity, const Kind& kind, Point place) const {
  place = map_.Clamp(place);
  const bool isStuck = !map_.CanStand(entity.place, kind.isAir);  // whoever stands in an obstacle may leave it
  for (const Point& next : {place, Point{place.x, entity.place.z}, Point{entity.place.x, place.z}}) {
    if (!isStuck && !map_.CanStand(next, kind.isAir)) continue;
    entity.place = next;
    return;
  }
}

void Turn::PartUnits() {
  constexpr std::int32_t kSoftness = 4;  // they part within a few frames, not at a stroke
  std::vector<Entity*> units;
  for (Entity& entity : state_.entities) {
    if (entity.IsAlive() && KindOf(entity).speed > 0) units.push_back(&entity);
  }
  for (std::size_t i = 0; i < units.size(); ++i) {
    Entity& one = *units[i];
    const Kind& kind = KindOf(one);
    for (std::size_t j = i + 1; j < units.size(); ++j) {
      Entity& other = *units[j];
      const Kind& otherKind = KindOf(other);
      const std::int32_t wanted = kind.radius + otherKind.radius;
      std::int32_t x = other.place.x - one.place.x;
      const std::int32_t z = other.place.z - one.place.z;
      if (kind.isAir != otherKind.isAir || std::abs(x) >= wanted || std::abs(z) >= wanted) continue;
      if (x == 0 && z == 0) x = 1;
      const std::int64_t distance = std::max<std::int64_t>(Root(SquareOf(x) + SquareOf(z)), 1);
      if (distance >= wanted) continue;
      // The larger one gives way less.
      const std::int64_t push = (wanted - distance) / kSoftness;
      const auto part = [&](Entity& unit, const Kind& own, std::int64_t share) {
        const std::int64_t way = push * share / wanted;
        MoveTo(unit, own,
               {static_cast<std::int32_t>(unit.place.x + x * way / distance),
                static_cast<std::int32_t>(unit.place.z + z * way / distance)});
      };
      part(one, kind, -std::int64_t{otherKind.radius});
      part(other, otherKind, kind.radius);
    }
  }
}

}  // namespace Simulation
