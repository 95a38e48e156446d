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
  const std::int64_t step = std::min(std::int64_t{kind.speed} * entity.moveSpeed / kOne, distance);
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
  const Point alongX = {place.x, entity.place.z}, alongZ = {entity.place.x, place.z};
  if (map_.CanStand(place, kind.isAir)) {
    entity.place = place;
  } else if (!map_.CanStand(entity.place, kind.isAir)) {
    entity.place = map_.Clamp(place);  // whoever stands in an obstacle may leave it
  } else if (map_.CanStand(alongX, kind.isAir)) {
    entity.place = alongX;
  } else if (map_.CanStand(alongZ, kind.isAir)) {
    entity.place = alongZ;
  }
}

// Over all that is in the way.
bool Turn::Fly(Entity& entity) const {
  if (const Entity* target = state_.Find(entity.target)) entity.waypoint = target->place;
  const std::int64_t x = std::int64_t{entity.waypoint.x} - entity.place.x,
                     z = std::int64_t{entity.waypoint.z} - entity.place.z;
  const std::int64_t distance = Root(x * x + z * z), step = KindOf(entity).flight;
  if (distance <= step) {
    entity.place = entity.waypoint;
    return true;
  }
  entity.place.x += static_cast<std::int32_t>(x * step / distance);
  entity.place.z += static_cast<std::int32_t>(z * step / distance);
  entity.faceX = static_cast<std::int32_t>(x);
  entity.faceZ = static_cast<std::int32_t>(z);
  return false;
}

void Turn::PartUnits() {
  constexpr std::int32_t kSoftness = 4;  // they part within a few frames, not at a stroke
  struct Unit {
    std::int32_t x = 0;
    Entity* entity = nullptr;
    const Kind* kind = nullptr;
  };
  std::vector<Unit> units;
  std::int32_t largest = 0;
  for (Entity& entity : state_.entities) {
    const Kind& kind = KindOf(entity);
    if (!entity.IsAlive() || kind.speed == 0) continue;
    units.push_back({entity.place.x, &entity, &kind});
    largest = std::max(largest, kind.radius);
  }
  // From left to right, so that each one meets only its neighbours.
  std::ranges::sort(units, {}, [](const Unit& unit) { return std::pair(unit.x, unit.entity->id); });
  for (auto one = units.begin(); one != units.end(); ++one) {
    for (auto other = one + 1; other != units.end() && other->x - one->x < one->kind->radius + largest; ++other) {
      const std::int64_t wanted = one->kind->radius + other->kind->radius;
      std::int64_t x = other->entity->place.x - one->entity->place.x;
      const std::int64_t z = other->entity->place.z - one->entity->place.z;
      if (one->kind->isAir != other->kind->isAir || x * x + z * z >= wanted * wanted) continue;
      if (x == 0 && z == 0) x = 1;
      const std::int64_t distance = Root(x * x + z * z), push = (wanted - distance) / kSoftness;
      // The larger one gives way less. Factors are in 1/65536.
      const std::int64_t factor = push * kOne * kOne / (distance * wanted);
      const auto part = [&](const Unit& unit, std::int64_t share) {
        const Point place = unit.entity->place;
        MoveTo(*unit.entity, *unit.kind,
               {static_cast<std::int32_t>(place.x + x * share / kOne * factor / kOne),
                static_cast<std::int32_t>(place.z + z * share / kOne * factor / kOne)});
      };
      part(*one, -std::int64_t{other->kind->radius});
      part(*other, one->kind->radius);
    }
  }
}

}  // namespace Simulation
