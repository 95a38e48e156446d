// How entities move.

#include <algorithm>

#include "standins/simulation/Turn.h"

namespace Simulation {

using namespace SimBridge;

// Searching for a path in every frame would be costly, so a walking entity keeps its waypoint in
// between, unless it gets there sooner.
constexpr std::int32_t kFramesBetweenPaths = 5;

// Turns an entity toward a direction, as far as it can turn in one frame.
bool Turn::Face(Entity& entity, std::int64_t x, std::int64_t z) const {
  const std::int64_t length = SquareRoot(x * x + z * z);
  const std::int64_t maxTurn = KindOf(entity).maxTurn;  // as a tangent; 0: turns immediately
  // Counts as facing the right way, since there is nothing to turn to and no length to divide by.
  if (length == 0) return true;
  x = x * kOne / length;
  z = z * kOne / length;
  // The dot and cross products with the facing. Their signs tell whether the direction is in front
  // or behind, and left or right.
  const std::int64_t ahead = (entity.faceX * x + entity.faceZ * z) / kOne,
                     toTheLeft = (entity.faceX * z - entity.faceZ * x) / kOne;
  // Compares tangents without a division. With a `maxTurn` of `kOne` / 4 and a direction 45
  // degrees to the left, both products are about 0.71, and 0.71 > 0.71 / 4, so the turn is
  // limited. Behind the entity the tangent says nothing, so there the turn is limited in any case.
  if (maxTurn != 0 && (ahead <= 0 || std::abs(toTheLeft) > ahead * maxTurn / kOne)) {
    // A direction exactly behind has a cross product of 0, which leads to a left turn.
    const std::int64_t turn = toTheLeft < 0 ? -maxTurn : maxTurn;
    x = entity.faceX - entity.faceZ * turn / kOne;
    z = entity.faceZ + entity.faceX * turn / kOne;
    // The sum of two vectors at right angles is longer than the facing. Without this correction,
    // the facing would grow with each turn and distort the products above.
    const std::int64_t turnedLength = SquareRoot(x * x + z * z);
    x = x * kOne / turnedLength;
    z = z * kOne / turnedLength;
    entity.Set(toTheLeft < 0 ? kEF_TurningRight : kEF_TurningLeft, /*isOn=*/true);
  }
  entity.faceX = static_cast<std::int32_t>(x);
  entity.faceZ = static_cast<std::int32_t>(z);
  // Half of `kOne` is the cosine of 60 degrees. The angle is the one before this turn, so an
  // entity may turn into the right direction and still wait a frame before it walks.
  return maxTurn == 0 || ahead > kOne / 2;
}

// Returns the speed toward a target. Units with a charge attack run faster toward distant enemies in sight, and gliders
// move faster over long distances.
std::int64_t Turn::SpeedToward(Entity& entity, const Entity& target) const {
  constexpr std::int32_t kRunUp = 4 * kMeter, kGlideDistance = 8 * kMeter;
  const Kind& kind = KindOf(entity);
  const std::int64_t distanceSquared = DistanceSquared(entity.position, target.position);
  // Range is counted between the edges of the two entities, so both radii are added.
  const std::int64_t reach = std::int64_t{kind.range} + kind.radius + KindOf(target).radius;
  const bool isSeen = distanceSquared <= SquareOf(std::int64_t{kind.sight} + kind.radius + KindOf(target).radius);
  // The old flag must be read before it is set again below. It lets a running charge continue
  // after the distance has become too short to start one.
  const bool hasRunUp = entity.Is(kEF_Charging) || distanceSquared > SquareOf(reach + kRunUp);
  // Losing sight of the target ends the charge, even if it has already begun.
  entity.Set(kEF_Charging, kind.chargeFactor > 0 && isSeen && hasRunUp);
  entity.Set(kEF_Gliding, kind.glides && distanceSquared > SquareOf(kGlideDistance));
  // Tested first, so a glider that charges gets the higher of the two speeds; the factors are not
  // combined.
  if (entity.Is(kEF_Charging)) return kind.speed * 3 / 2;
  if (entity.Is(kEF_Gliding)) return kind.speed * 5 / 4;
  return kind.speed;
}

void Turn::MoveToward(Entity& entity, const Entity& target) {
  const Kind& kind = KindOf(entity);
  // Entities with different remainders of their id search in different frames: id 12 has the
  // remainder 2, so it searches in frames 3, 8 and 13.
  const bool isTimeForPath =
      (static_cast<std::int32_t>(entity.id % kFramesBetweenPaths) + state_.frame) % kFramesBetweenPaths == 0;
  // Flyers need no path, because buildings do not stop them.
  if (kind.isAir) {
    entity.waypoint = target.position;
  } else if (isTimeForPath || DistanceSquared(entity.position, entity.waypoint) < SquareOf(kind.speed)) {
    // Also requested when the waypoint is less than one step at normal speed away, so that the
    // entity does not halt there until its next regular search.
    entity.waypoint = map_.NextOnPath(entity.position, target.position, KindOf(target).radius);
  }
  const std::int64_t x = std::int64_t{entity.waypoint.x} - entity.position.x,
                     z = std::int64_t{entity.waypoint.z} - entity.position.z;
  const std::int64_t distance = SquareRoot(x * x + z * z);
  // `SpeedToward` is only reached after a successful turn, so a turning entity does not update its
  // charge or glide.
  if (distance == 0 || !Face(entity, x, z)) return;
  // `moveSpeed` is a factor in units of `kOne`. The minimum makes the last step end exactly at the
  // waypoint.
  const std::int64_t step = std::min(SpeedToward(entity, target) * entity.moveSpeed / kOne, distance);
  const Point before = entity.position;
  MoveTo(entity, kind,
         {static_cast<std::int32_t>(before.x + x * step / distance),
          static_cast<std::int32_t>(before.z + z * step / distance)});
  // Set from the actual change of position, since an obstacle can stop the entity completely.
  entity.Set(kEF_Moving, entity.position != before);
}

// Moves an entity, or lets it slide along an obstacle.
void Turn::MoveTo(Entity& entity, const Kind& kind, Point destination) const {
  // Each candidate keeps one old coordinate, so an entity that hits a wall at an angle continues
  // along it.
  const Point alongX = {destination.x, entity.position.z}, alongZ = {entity.position.x, destination.z};
  if (map_.CanStand(destination, kind.isAir)) {
    entity.position = destination;
  } else if (!map_.CanStand(entity.position, kind.isAir)) {
    // Must be tried before sliding: inside an obstacle, both slides could be blocked as well, and
    // the entity would be stuck.
    entity.position = map_.Clamp(destination);  // a unit inside an obstacle may leave it
  } else if (map_.CanStand(alongX, kind.isAir)) {
    entity.position = alongX;
  } else if (map_.CanStand(alongZ, kind.isAir)) {
    entity.position = alongZ;
  }
}

// Moves a missile or power, regardless of obstacles.
bool Turn::Fly(Entity& entity) const {
  // Updates the waypoint in each call, so the flight follows a moving target. The last waypoint
  // remains when the target can no longer be found.
  if (const Entity* target = state_.Find(entity.target)) entity.waypoint = target->position;
  const std::int64_t x = std::int64_t{entity.waypoint.x} - entity.position.x,
                     z = std::int64_t{entity.waypoint.z} - entity.position.z;
  const std::int64_t distance = SquareRoot(x * x + z * z);
  const std::int64_t step = KindOf(entity).flightSpeed;
  if (distance <= step) {
    // Lands exactly on the waypoint instead of passing it, and keeps the facing of the flight. The
    // result tells the caller of the arrival.
    entity.position = entity.waypoint;
    return true;
  }
  entity.position.x += static_cast<std::int32_t>(x * step / distance);
  entity.position.z += static_cast<std::int32_t>(z * step / distance);
  entity.faceX = static_cast<std::int32_t>(x * kOne / distance);
  entity.faceZ = static_cast<std::int32_t>(z * kOne / distance);
  return false;
}

// Pushes overlapping units apart, pair by pair. All moves go through `MoveTo`, so a unit on free
// ground is not pushed into an obstacle.
void Turn::SeparateUnits() {
  constexpr std::int32_t kSoftness = 4;  // units separate within a few frames, not immediately
  struct Unit {
    // The position at the time of sorting. Pushes change the entity's own position, but the order
    // of the list must hold until the loops end.
    std::int32_t x = 0;
    Entity* entity = nullptr;
    const Kind* kind = nullptr;
  };
  std::vector<Unit> units;
  std::int32_t largestRadius = 0;
  for (Entity& entity : state_.entities) {
    const Kind& kind = KindOf(entity);
    if (!entity.IsAlive() || kind.speed == 0 || entity.IsSheltered()) continue;
    units.push_back({entity.position.x, &entity, &kind});
    // The loop below needs this bound, because a distant neighbor may still overlap if its radius
    // is large.
    largestRadius = std::max(largestRadius, kind.radius);
  }
  // Sorted by x, so that each unit is only compared with those nearby.
  std::ranges::sort(units, {}, [](const Unit& unit) { return std::pair(unit.x, unit.entity->id); });
  for (auto one = units.begin(); one != units.end(); ++one) {
    for (auto other = one + 1; other != units.end() && other->x - one->x < one->kind->radius + largestRadius; ++other) {
      const std::int64_t minDistance = one->kind->radius + other->kind->radius;
      // Taken from the entities, not from the sorted copies, so that earlier pushes in this call
      // are taken into account.
      std::int64_t x = other->entity->position.x - one->entity->position.x;
      const std::int64_t z = other->entity->position.z - one->entity->position.z;
      // Flyers and walkers may overlap each other. Units that just touch are left alone.
      if (one->kind->isAir != other->kind->isAir || x * x + z * z >= minDistance * minDistance) continue;
      // Gives units at the same position a direction: the one first in the list is pushed toward
      // lower x, the other toward higher x.
      if (x == 0 && z == 0) x = 1;
      const std::int64_t distance = SquareRoot(x * x + z * z);
      // A quarter of the overlap is removed per call: for an undisturbed pair, 2 m become 1.5 m,
      // then about 1.13 m.
      const std::int64_t push = (minDistance - distance) / kSoftness;
      // Each unit moves in proportion to the other's radius, so the larger one moves less.
      const std::int64_t pushPerRadius = push * kOne * kOne / (distance * minDistance);
      // Both shares add up to `push`, because the radii add up to `minDistance`. Dividing by
      // `kOne` between the multiplications keeps the products small.
      const auto pushAway = [&](const Unit& unit, std::int64_t otherRadius) {
        const Point position = unit.entity->position;
        MoveTo(*unit.entity, *unit.kind,
               {static_cast<std::int32_t>(position.x + x * otherRadius / kOne * pushPerRadius / kOne),
                static_cast<std::int32_t>(position.z + z * otherRadius / kOne * pushPerRadius / kOne)});
      };
      // The negative radius turns the push around, away from the other unit.
      pushAway(*one, -std::int64_t{other->kind->radius});
      pushAway(*other, one->kind->radius);
    }
  }
}

}  // namespace Simulation
