/*
 * Moves agents along paths that NavGround finds. SetDestination only notes the request; the next
 * OnUpdate fetches the current ground, searches for a path if needed and moves along it. All
 * enabled agents are in one shared list, from which FreeGround learns what the others occupy and
 * AvoidOthers whom to step around. Paths are stored backwards, so the next point is at the back.
 * An agent without a destination, or with speed 0, goes through MakeWay instead, which matters
 * only for wide ones.
 */
#include "client/region/life/NavAgent.h"

#include <algorithm>
#include <limits>
#include <ranges>
#include <utility>

#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(NavAgent, engine::Component);

using engine::Vector3;

static Vector3 ProjectToGround(const Vector3& position) { return {position.x, 0, position.z}; }

void NavAgent::OnEnable() { all_.push_back(this); }
void NavAgent::OnDisable() {
  std::erase(all_, this);
  // A disabled agent gets no more updates, so its last speed would otherwise remain.
  velocity_ = 0;
}

bool NavAgent::IsWide() const {
  constexpr float kNarrow = 1;  // half a cell
  return radius > kNarrow;
}

// ---- Pathfinding

void NavAgent::SetDestination(const Vector3& destination) {
  destination_ = destination;
  hasDestination_ = isPending_ = true;
}

void NavAgent::ResetPath() {
  hasDestination_ = isPending_ = false;
  status_ = PathStatus::Invalid;
  path_.clear();
}

// Trucks are longer than they are wide and turn on the spot, so they need extra room.
NavGround NavAgent::FreeGround(const std::optional<Vector3>& ownPosition) const {
  constexpr float kTurningRadiusFactor = 3.0f;  // times its radius
  // Blocking the circle around the destination makes the path end at its edge. With a stopping
  // distance of 0 it blocks no cell.
  std::vector<NavGround::Circle> needed{{destination_, stoppingDistance}};
  for (const NavAgent* other : all_) {
    const bool areTrucks = IsWide() && other->IsWide();
    // For two people with a radius of 0.8 the clearance is 1.6, so that they just touch. Between
    // two trucks, the radius of the one that searches counts three times.
    if (other != this)
      other->AppendNeededCircles(needed, areTrucks ? kTurningRadiusFactor * radius : radius + other->radius);
  }
  return ground_->WithBlocked(needed, ownPosition);
}

void NavAgent::AppendNeededCircles(std::vector<NavGround::Circle>& circles, float clearance) const {
  constexpr float kSpacing = 2;  // a cell
  Vector3 position = ProjectToGround(Owner().Position());
  // An agent without a path needs the place where it stands; a narrow one on its way needs only
  // its last point, as people step aside on the way there.
  if (path_.empty()) return circles.push_back({position, clearance});
  if (!IsWide()) return circles.push_back({path_.front(), clearance});
  for (auto next = path_.rbegin(); next != path_.rend(); ++next) {
    // Walks the remaining path in steps of a cell. A straight path of 5 units gets circles at 0,
    // 2, 4 and, after the loops, 5. MoveTowards stops exactly on the point, which ends the inner
    // loop.
    for (; position != *next; position = engine::MoveTowards(position, *next, kSpacing))
      circles.push_back({position, clearance});
  }
  circles.push_back({position, clearance});
}

// Looks at buildings and terrain only, since `ground_` does not contain the other agents.
bool NavAgent::IsPathClear() const {
  Vector3 from = Owner().Position();
  for (const Vector3& next : std::views::reverse(path_)) {
    if (!ground_->IsClear(from, next)) return false;
    from = next;
  }
  return true;
}

void NavAgent::FindPath() {
  constexpr float kMaxDistanceToDestination = 16;  // half a large building, plus somebody at its door
  constexpr float kMaxDistanceToFreeGround = 9;    // if something was built on top of the agent
  // The longest detour: this many times the direct path, plus room to pass a neighbor.
  constexpr float kMaxDetourFactor = 1.5f, kDetourAllowance = 5;
  isPending_ = false;
  path_.clear();
  status_ = PathStatus::Invalid;
  // Makes IsStuck true at once for each early return below; only a path that is accepted resets it
  // to 0.
  secondsWithoutProgress_ = std::numeric_limits<float>::infinity();
  const Vector3 position = Owner().Position();
  // Searches the ground without other agents, so Invalid means that the agent itself is walled in,
  // and Partial that the way is not free or does not lead close enough.
  if (!ground_->FindNearestStop(position, kMaxDistanceToFreeGround)) return;
  status_ = PathStatus::Partial;
  const NavGround::Path found = FreeGround(position).FindPath(position, destination_);
  if (found.points.empty() ||
      glm::distance(found.points.back(), ProjectToGround(destination_)) > kMaxDistanceToDestination)
    return;
  // Compares with the path that would be possible without other agents. If that costs 20, a
  // patient truck accepts up to 1.5 * 20 + 5 = 35 and otherwise stays without a path.
  if (IsWide() && isPatient &&
      found.cost > kMaxDetourFactor * ground_->FindPath(position, destination_).cost + kDetourAllowance)
    return;
  if (found.isComplete) status_ = PathStatus::Complete;
  path_.assign(found.points.rbegin(), found.points.rend());
  shortestRemainingDistance_ = RemainingDistance();
  secondsWithoutProgress_ = 0;
}

void NavAgent::TeleportNear(const Vector3& position) {
  ResetPath();
  // FreeGround blocks a circle around the destination, so the old one must not remain here.
  destination_ = position;
  ground_ = NavGround::Current(IsWide());
  if (const auto free = FreeGround({}).FindNearestStop(position, std::numeric_limits<float>::max()))
    Owner().SetPosition(*free);
}

float NavAgent::RemainingDistance() const {
  float length = 0;
  Vector3 from = ProjectToGround(Owner().Position());
  for (const Vector3& next : std::views::reverse(path_)) {
    length += glm::distance(from, next);
    from = next;
  }
  return length;
}

bool NavAgent::IsStuck() const {
  constexpr float kMaxSecondsStuck = 3;
  return hasDestination_ && !isPending_ && secondsWithoutProgress_ > kMaxSecondsStuck;
}

// ---- Movement

void NavAgent::OnUpdate() {
  velocity_ = 0;
  if (!hasDestination_ || speed == 0) return MakeWay();
  auto ground = NavGround::Current(IsWide());
  const bool hasGroundChanged = ground != ground_;
  ground_ = std::move(ground);
  // `ground_` is already the new one, which both functions read. Current returns the same pointer
  // as long as nothing relevant has changed, so comparing pointers is enough.
  if (isPending_ || (hasGroundChanged && !IsPathClear())) FindPath();
  const float length = speed * pace * engine::time::FrameTime();
  const float remainingDistance = RemainingDistance();
  // Returns before the time is counted, so an agent does not become stuck while the game is paused
  // or its pace is 0.
  if (length == 0 || path_.empty()) return;
  constexpr float kMinProgress = 0.5f;  // less may only mean that the agent is pushed back and forth
  secondsWithoutProgress_ += engine::time::FrameTime();
  // With a shortest distance of 10 so far, only less than 9.5 counts as progress. Small gains add
  // up, because the shortest distance stays at 10 until then.
  if (remainingDistance < shortestRemainingDistance_ - kMinProgress) {
    shortestRemainingDistance_ = remainingDistance;
    secondsWithoutProgress_ = 0;
  }
  MoveAlongPath(length);
}

// Moves a waiting truck away from ground that it has to keep clear, such as after something was built there.
void NavAgent::MakeWay() {
  constexpr float kSpeed = 6;
  if (!IsWide() || !ground_) return;  // it was never placed in a town
  ground_ = NavGround::Current(true);
  // Looks for a new spot only when the last move is finished. The path is a single point, so the
  // truck leaves in a straight line, even across blocked ground.
  if (const Vector3 position = ProjectToGround(Owner().Position()); path_.empty() && !ground_->CanStop(position)) {
    if (const auto free = FreeGround({}).FindNearestStop(position, std::numeric_limits<float>::max())) path_ = {*free};
  }
  if (!path_.empty()) MoveAlongPath(kSpeed * engine::time::FrameTime());
}

void NavAgent::MoveAlongPath(float length) {
  constexpr float kMaxDegrees = 400;  // turning speed per second
  const Vector3 oldPosition = Owner().Position();
  Vector3 position = ProjectToGround(oldPosition);
  for (float remainingLength = length; remainingLength > 0 && !path_.empty();) {
    const float distance = glm::distance(position, path_.back());
    position = engine::MoveTowards(position, path_.back(), remainingLength);
    // Passes several points in one frame if the length allows. With 3 units to go and points 1 and
    // then 5 units apart, it reaches the first, moves 2 towards the second and keeps that one.
    if (distance <= remainingLength) path_.pop_back();
    remainingLength -= distance;
  }
  const Vector3 movement = position - ProjectToGround(oldPosition);
  velocity_ = speed * pace;
  // Wide agents have reserved their path and do not swerve. For the others, the sidestep is
  // limited to the length of this frame's move, so that nobody jumps.
  if (!IsWide()) position = engine::MoveTowards(position, AvoidOthers(position), length);
  Owner().SetPosition({position.x, oldPosition.y, position.z});
  // Without movement there is no direction to look in. As the sidestep is not part of `movement`,
  // the agent keeps facing along its path.
  if (movement == Vector3(0)) return;
  Owner().SetRotation(engine::RotateTowards(Owner().Rotation(), engine::LookRotation(movement),
                                            kMaxDegrees * engine::time::FrameTime()));
}

// Standing agents keep their position; of two that walk, one makes room. It steps to the right, because otherwise both
// would stop face to face.
Vector3 NavAgent::AvoidOthers(Vector3 position) const {
  constexpr float kRightBias = 0.3f;
  for (const NavAgent* other : all_) {
    // Another walking agent is ignored unless its number is lower: when 40 meets 50, the 50 makes
    // room.
    if (other == this || (other->velocity_ > 0 && other->avoidancePriority >= avoidancePriority)) continue;
    const Vector3 otherPosition = ProjectToGround(other->Owner().Position());
    const Vector3 offset = position - otherPosition;
    const float minDistance = radius + other->radius;
    const float distance = glm::length(offset);
    if (distance >= minDistance) continue;
    // Adding 0.3 to the right turns a head-on push by about 17 degrees. If both stand on the same
    // spot, only the right remains, so there is still a direction to normalize.
    const Vector3 away = glm::normalize((distance > 0 ? offset / distance : Vector3(0)) + kRightBias * Owner().Right());
    // Stays where it is if the new place is blocked. Later agents in the list are compared with
    // the position already shifted.
    if (const Vector3 beside = otherPosition + away * minDistance; ground_->IsFree(beside)) position = beside;
  }
  return position;
}
