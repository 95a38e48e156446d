#include "client/region/life/NavAgent.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(NavAgent, engine::Component);

using engine::Vector3;

static Vector3 OnGround(const Vector3& position) { return {position.x, 0, position.z}; }

void NavAgent::OnEnable() { all_.push_back(this); }
void NavAgent::OnDisable() {
  std::erase(all_, this);
  velocity_ = 0;
}

bool NavAgent::IsWide() const {
  constexpr float kNarrow = 1;  // half a cell
  return radius > kNarrow;
}

// ---- Pathfinding

void NavAgent::SetDestination(const Vector3& destination) {
  destination_ = destination;
  isSent_ = isPending_ = true;
}

void NavAgent::ResetPath() {
  isSent_ = isPending_ = false;
  status_ = PathStatus::Invalid;
  way_.clear();
}

// Trucks are longer than they are wide and turn on the spot, so they need extra room.
NavGround NavAgent::FreeGround(const std::optional<Vector3>& own) const {
  constexpr float kRoomToTurn = 3.0f;  // times its radius
  std::vector<NavGround::Round> needed{{destination_, stoppingDistance}};
  for (const NavAgent* other : all_) {
    const bool areTrucks = IsWide() && other->IsWide();
    if (other != this) other->AppendNeeded(needed, areTrucks ? kRoomToTurn * radius : radius + other->radius);
  }
  return ground_->Without(needed, own);
}

void NavAgent::AppendNeeded(std::vector<NavGround::Round>& places, float room) const {
  constexpr float kApart = 2;  // a cell
  Vector3 at = OnGround(Owner().Position());
  if (way_.empty()) return places.push_back({at, room});
  if (!IsWide()) return places.push_back({way_.front(), room});
  for (auto next = way_.rbegin(); next != way_.rend(); ++next) {
    for (; at != *next; at = engine::MoveTowards(at, *next, kApart)) places.push_back({at, room});
  }
  places.push_back({at, room});
}

bool NavAgent::IsWayClear() const {
  Vector3 from = Owner().Position();
  for (auto next = way_.rbegin(); next != way_.rend(); from = *next++) {
    if (!ground_->IsClear(from, *next)) return false;
  }
  return true;
}

void NavAgent::FindWay() {
  constexpr float kMaxGap = 16;  // accepted gap to the destination: half a large building, plus somebody at its door
  constexpr float kStepOut = 9;  // to free ground, if something was built on top of the agent
  constexpr float kDetour = 1.5f, kAside = 5;  // longest detour: times the direct path, plus room to pass a neighbor
  isPending_ = false;
  way_.clear();
  status_ = PathStatus::Invalid;
  secondsWithoutProgress_ = std::numeric_limits<float>::infinity();
  const Vector3 position = Owner().Position();
  if (!ground_->Nearest(position, kStepOut)) return;
  status_ = PathStatus::Partial;
  const NavGround::Way found = FreeGround(position).FindWay(position, destination_);
  if (found.points.empty() || glm::distance(found.points.back(), OnGround(destination_)) > kMaxGap) return;
  if (IsWide() && isPatient && found.cost > kDetour * ground_->FindWay(position, destination_).cost + kAside) return;
  if (found.isWhole) status_ = PathStatus::Complete;
  way_.assign(found.points.rbegin(), found.points.rend());
  shortestRemainingDistance_ = RemainingDistance();
  secondsWithoutProgress_ = 0;
}

void NavAgent::PlaceNear(const Vector3& position) {
  ResetPath();
  destination_ = position;
  ground_ = NavGround::Town(IsWide());
  if (const auto free = FreeGround({}).Nearest(position, std::numeric_limits<float>::max())) Owner().SetPosition(*free);
}

float NavAgent::RemainingDistance() const {
  float length = 0;
  Vector3 from = OnGround(Owner().Position());
  for (auto next = way_.rbegin(); next != way_.rend(); from = *next++) length += glm::distance(from, *next);
  return length;
}

bool NavAgent::IsHindered() const {
  constexpr float kMaxSecondsStuck = 3;
  return isSent_ && !isPending_ && secondsWithoutProgress_ > kMaxSecondsStuck;
}

// ---- Movement

void NavAgent::OnUpdate() {
  velocity_ = 0;
  if (!isSent_ || speed == 0) return StandAside();
  auto ground = NavGround::Town(IsWide());
  const bool isNew = ground != ground_;
  ground_ = std::move(ground);
  if (isPending_ || (isNew && !IsWayClear())) FindWay();
  const float length = speed * pace * engine::time::FrameTime();
  const float left = RemainingDistance();
  if (length == 0 || way_.empty()) return;
  constexpr float kNearer = 0.5f;  // less does not count as progress, as the agent may only be pushed back and forth
  secondsWithoutProgress_ += engine::time::FrameTime();
  if (left < shortestRemainingDistance_ - kNearer) {
    shortestRemainingDistance_ = left;
    secondsWithoutProgress_ = 0;
  }
  Go(length);
}

// Moves a waiting truck away from ground that it has to keep clear, such as after something was built there.
void NavAgent::StandAside() {
  constexpr float kSpeed = 6;
  if (!IsWide() || !ground_) return;  // it was never placed in a town
  ground_ = NavGround::Town(true);
  if (const Vector3 position = OnGround(Owner().Position()); way_.empty() && !ground_->CanStop(position)) {
    if (const auto free = FreeGround({}).Nearest(position, std::numeric_limits<float>::max())) way_ = {*free};
  }
  if (!way_.empty()) Go(kSpeed * engine::time::FrameTime());
}

void NavAgent::Go(float length) {
  constexpr float kMaxDegrees = 400;  // turning speed per second
  const Vector3 before = Owner().Position();
  Vector3 at = OnGround(before);
  for (float left = length; left > 0 && !way_.empty();) {
    const float corner = glm::distance(at, way_.back());
    at = engine::MoveTowards(at, way_.back(), left);
    if (corner <= left) way_.pop_back();
    left -= corner;
  }
  const Vector3 ahead = at - OnGround(before);
  velocity_ = speed * pace;
  if (!IsWide()) at = engine::MoveTowards(at, AvoidOthers(at), length);
  Owner().SetPosition({at.x, before.y, at.z});
  if (ahead == Vector3(0)) return;
  Owner().SetRotation(
      engine::RotateTowards(Owner().Rotation(), engine::LookRotation(ahead), kMaxDegrees * engine::time::FrameTime()));
}

// Standing agents keep their position; of two that walk, one makes room. It steps to the right, as otherwise both would
// stop face to face.
Vector3 NavAgent::AvoidOthers(Vector3 at) const {
  constexpr float kToTheRight = 0.3f;
  for (const NavAgent* other : all_) {
    if (other == this || (other->velocity_ > 0 && other->avoidancePriority >= avoidancePriority)) continue;
    const Vector3 otherPosition = OnGround(other->Owner().Position());
    const Vector3 off = at - otherPosition;
    const float room = radius + other->radius;
    const float distance = glm::length(off);
    if (distance >= room) continue;
    const Vector3 away = glm::normalize((distance > 0 ? off / distance : Vector3(0)) + kToTheRight * Owner().Right());
    if (const Vector3 beside = otherPosition + away * room; ground_->IsFree(beside)) at = beside;
  }
  return at;
}
