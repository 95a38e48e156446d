// How entities move.

#include <algorithm>

#include "standins/simulation/Turn.h"

namespace Simulation {

using namespace SimBridge;

// Despite the name, this spaces out the requests for a new waypoint in `March`; `Face` turns an
// entity whenever it is called.
constexpr std::int32_t kFramesBetweenTurns = 5;

// Turns an entity toward a direction, as far as it can turn in one frame.
bool Turn::Face(Entity& entity, std::int64_t x, std::int64_t z) const {
  const std::int64_t length = Root(x * x + z * z);
  const std::int64_t step = KindOf(entity).agility;
  // Without a direction the entity keeps its facing, and the divisions below are avoided.
  if (length == 0) return true;
  x = x * kOne / length;
  z = z * kOne / length;
  // For a facing of length `kOne`, these are the cosine and sine of the angle to the new
  // direction, scaled by `kOne`.
  const std::int64_t ahead = (entity.faceX * x + entity.faceZ * z) / kOne,
                     toTheLeft = (entity.faceX * z - entity.faceZ * x) / kOne;
  // `step` is the tangent of the largest turn, so sine > cosine * tangent means that the angle is
  // too wide. From 90 degrees on that comparison fails, hence the test of `ahead`. A step of 0
  // sets no limit.
  if (step != 0 && (ahead <= 0 || std::abs(toTheLeft) > ahead * step / kOne)) {
    const std::int64_t turn = toTheLeft < 0 ? -step : step;
    // Adds a vector at right angles to the facing. That makes it longer, by about 3% for a step of
    // a quarter of `kOne`, so it is normalized again below.
    x = entity.faceX - entity.faceZ * turn / kOne;
    z = entity.faceZ + entity.faceX * turn / kOne;
    const std::int64_t turned = Root(x * x + z * z);
    x = x * kOne / turned;
    z = z * kOne / turned;
    entity.Set(toTheLeft < 0 ? kEF_TurningRight : kEF_TurningLeft, true);
  }
  entity.faceX = static_cast<std::int32_t>(x);
  entity.faceZ = static_cast<std::int32_t>(z);
  // `ahead` dates from before the turn: the entity may walk if it was already within 60 degrees of
  // the direction.
  return step == 0 || ahead > kOne / 2;
}

// Returns the speed toward a target. Units that can charge speed up toward distant enemies in sight, and gliders over
// long distances.
std::int64_t Turn::Pace(Entity& entity, const Entity& target) const {
  constexpr std::int32_t kRunUp = 4 * kMetre, kFar = 8 * kMetre;
  const Kind& kind = KindOf(entity);
  const std::int64_t distance = DistanceSquared(entity.place, target.place);
  const std::int64_t reach = std::int64_t{kind.range} + kind.radius + KindOf(target).radius;
  const bool isSeen = distance <= SquareOf(std::int64_t{kind.sight} + kind.radius + KindOf(target).radius);
  // Reads the flag before the next line replaces it. A charge needs the run-up only to begin, and
  // then goes on at shorter distances while the target is in sight.
  const bool runs = entity.Is(kEF_Charging) || distance > SquareOf(reach + kRunUp);
  entity.Set(kEF_Charging, kind.chargeFactor > 0 && isSeen && runs);
  entity.Set(kEF_Gliding, kind.glides && distance > SquareOf(kFar));
  // Charging takes precedence over gliding: a speed of 1000 becomes 1500, not 1250.
  return entity.Is(kEF_Charging) ? kind.speed * 3 / 2 : entity.Is(kEF_Gliding) ? kind.speed * 5 / 4 : kind.speed;
}

void Turn::March(Entity& entity, const Entity& target) {
  const Kind& kind = KindOf(entity);
  // The id spreads the requests over the frames, so that not all entities search in the same one.
  // With id 7, the turn comes in frames 3, 8 and 13.
  const bool looks =
      (static_cast<std::int32_t>(entity.id % kFramesBetweenTurns) + state_.frame) % kFramesBetweenTurns == 0;
  if (kind.isAir) {
    entity.waypoint = target.place;
  } else if (looks || DistanceSquared(entity.place, entity.waypoint) < SquareOf(kind.speed)) {
    entity.waypoint = map_.NextOnPath(entity.place, target.place, KindOf(target).radius);
  }
  const std::int64_t x = std::int64_t{entity.waypoint.x} - entity.place.x,
                     z = std::int64_t{entity.waypoint.z} - entity.place.z;
  const std::int64_t distance = Root(x * x + z * z);
  // An entity that still has to turn stays in place, and its charging, gliding and moving flags
  // remain as they were.
  if (distance == 0 || !Face(entity, x, z)) return;
  // Limited to the distance, so that the entity does not overshoot the waypoint.
  const std::int64_t step = std::min(Pace(entity, target) * entity.moveSpeed / kOne, distance);
  const Point before = entity.place;
  MoveTo(entity, kind,
         {static_cast<std::int32_t>(before.x + x * step / distance),
          static_cast<std::int32_t>(before.z + z * step / distance)});
  // Compares places because `MoveTo` may leave a blocked entity where it was.
  entity.Set(kEF_Moving, entity.place != before);
}

// Moves an entity, or lets it slide along an obstacle.
void Turn::MoveTo(Entity& entity, const Kind& kind, Point destination) const {
  // Sliding keeps only one part of the movement. If both would be possible, the one along x is
  // taken; if neither is, the entity stays.
  const Point alongX = {destination.x, entity.place.z}, alongZ = {entity.place.x, destination.z};
  if (map_.CanStand(destination, kind.isAir)) {
    entity.place = destination;
  } else if (!map_.CanStand(entity.place, kind.isAir)) {
    entity.place = map_.Clamp(destination);  // a unit inside an obstacle may leave it
  } else if (map_.CanStand(alongX, kind.isAir)) {
    entity.place = alongX;
  } else if (map_.CanStand(alongZ, kind.isAir)) {
    entity.place = alongZ;
  }
}

// Moves a missile or power, regardless of obstacles.
bool Turn::Fly(Entity& entity) const {
  // If the target is gone, the flight continues to the place where it was last found.
  if (const Entity* target = state_.Find(entity.target)) entity.waypoint = target->place;
  const std::int64_t x = std::int64_t{entity.waypoint.x} - entity.place.x,
                     z = std::int64_t{entity.waypoint.z} - entity.place.z;
  const std::int64_t distance = Root(x * x + z * z);
  const std::int64_t step = KindOf(entity).flightSpeed;
  // Also covers a distance of 0, before the divisions below.
  if (distance <= step) {
    entity.place = entity.waypoint;
    return true;
  }
  entity.place.x += static_cast<std::int32_t>(x * step / distance);
  entity.place.z += static_cast<std::int32_t>(z * step / distance);
  entity.faceX = static_cast<std::int32_t>(x * kOne / distance);
  entity.faceZ = static_cast<std::int32_t>(z * kOne / distance);
  return false;
}

void Turn::SeparateUnits() {
  constexpr std::int32_t kSoftness = 4;  // units separate within a few frames, not immediately
  struct Unit {
    std::int32_t x = 0;
    Entity* entity = nullptr;
    const Kind* kind = nullptr;
  };
  std::vector<Unit> units;
  std::int32_t largest = 0;
  for (Entity& entity : state_.entities) {
    const Kind& kind = KindOf(entity);
    // Entities without speed are not pushed and do not push others.
    if (!entity.IsAlive() || kind.speed == 0 || entity.IsSheltered()) continue;
    units.push_back({entity.place.x, &entity, &kind});
    largest = std::max(largest, kind.radius);
  }
  // Sorted by x, so that each unit is only compared with those nearby.
  std::ranges::sort(units, {}, [](const Unit& unit) { return std::pair(unit.x, unit.entity->id); });
  // The inner loop can stop at the first unit too far away along x, as the following ones are no
  // closer. Equal x are ordered by id, which keeps the order of pushes independent of the order of
  // entities.
  for (auto one = units.begin(); one != units.end(); ++one) {
    for (auto other = one + 1; other != units.end() && other->x - one->x < one->kind->radius + largest; ++other) {
      const std::int64_t minDistance = one->kind->radius + other->kind->radius;
      std::int64_t x = other->entity->place.x - one->entity->place.x;
      const std::int64_t z = other->entity->place.z - one->entity->place.z;
      if (one->kind->isAir != other->kind->isAir || x * x + z * z >= minDistance * minDistance) continue;
      // Units at the same place get an arbitrary direction, which also avoids a division by zero.
      if (x == 0 && z == 0) x = 1;
      const std::int64_t distance = Root(x * x + z * z);
      const std::int64_t push = (minDistance - distance) / kSoftness;
      // The larger unit moves less. Factors are in 1/65536.
      const std::int64_t factor = push * kOne * kOne / (distance * minDistance);
      // With radii of 1 m and 3 m at a distance of 2 m, the push is (4 - 2) / 4 = 0.5 m: the small
      // unit moves 0.375 m, the large one 0.125 m.
      const auto part = [&](const Unit& unit, std::int64_t share) {
        const Point position = unit.entity->place;
        MoveTo(*unit.entity, *unit.kind,
               {static_cast<std::int32_t>(position.x + x * share / kOne * factor / kOne),
                static_cast<std::int32_t>(position.z + z * share / kOne * factor / kOne)});
      };
      part(*one, -std::int64_t{other->kind->radius});
      part(*other, one->kind->radius);
    }
  }
}

}  // namespace Simulation
