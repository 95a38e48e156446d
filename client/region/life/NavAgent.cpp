#include "client/region/life/NavAgent.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(NavAgent, engine::Component);

using engine::Vector3;

static Vector3 OnGround(const Vector3& place) { return {place.x, 0, place.z}; }

void NavAgent::OnEnable() { all_.push_back(this); }
void NavAgent::OnDisable() {
  std::erase(all_, this);
  velocity_ = 0;
  isUnderWay_ = false;
}

// ---- Its way

void NavAgent::SetDestination(const Vector3& destination) {
  destination_ = destination;
  isSent_ = isPending_ = true;
}

void NavAgent::ResetPath() {
  isSent_ = isPending_ = false;
  status_ = PathStatus::Invalid;
  way_.clear();
}

void NavAgent::FindWay() {
  NavGround::Way found = ground_->FindWay(Owner().Position(), destination_);
  isPending_ = false;
  status_ = found.isWhole ? PathStatus::Complete : found.points.empty() ? PathStatus::Invalid : PathStatus::Partial;
  way_.assign(found.points.rbegin(), found.points.rend());
}

float NavAgent::RemainingDistance() const {
  float length = 0;
  Vector3 from = OnGround(Owner().Position());
  for (auto next = way_.rbegin(); next != way_.rend(); from = *next++) length += glm::distance(from, *next);
  return length;
}

// Trucks are longer than wide: one behind the other they need more room than their radius has.
static constexpr float kApart = 3.5f;  // times that

bool NavAgent::IsInLine(float near) const {
  const Vector3 place = OnGround(Owner().Position()), end = OnGround(destination_);
  const float left = glm::distance(place, end);
  return left < near && std::ranges::any_of(all_, [&](const NavAgent* other) {
           const Vector3 before = OnGround(other->Owner().Position());
           return other != this && !other->isUnderWay_ && glm::distance(before, end) < left &&
                  glm::distance(before, place) < kApart * radius;
         });
}

bool NavAgent::IsBehindOther() const {
  constexpr float kSameWay = 0.7f;
  const Vector3 place = OnGround(Owner().Position()), ahead = Owner().Forward();
  return std::ranges::any_of(all_, [&](const NavAgent* other) {
    const Vector3 off = OnGround(other->Owner().Position()) - place;
    const float distance = glm::length(off);
    return other != this && other->isUnderWay_ && distance < kApart * radius &&
           glm::dot(off, ahead) > kSameWay * distance && glm::dot(other->Owner().Forward(), ahead) > kSameWay;
  });
}

// ---- Its steps

void NavAgent::OnUpdate() {
  velocity_ = 0;
  isUnderWay_ = false;
  if (!isSent_) return;
  constexpr float kNarrow = 1;  // half a cell
  auto ground = NavGround::Town(radius > kNarrow ? 1 : 0);
  if (isPending_ || ground != ground_) {
    ground_ = std::move(ground);
    FindWay();
  }
  const float length = speed * pace * engine::time::FrameTime();
  isUnderWay_ = length > 0 && !way_.empty() && RemainingDistance() >= stoppingDistance;
  if (isUnderWay_ && !IsBehindOther()) Go(length);
}

void NavAgent::Go(float length) {
  constexpr float kMostDegrees = 400;  // that it turns in a second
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
  at = engine::MoveTowards(at, PastOthers(at), length);
  Owner().SetPosition({at.x, before.y, at.z});
  if (ahead == Vector3(0)) return;
  Owner().SetRotation(
      engine::RotateTowards(Owner().Rotation(), engine::LookRotation(ahead), kMostDegrees * engine::time::FrameTime()));
}

// Whoever stands keeps his place; of two who walk one makes room. It turns right, or both would stop face to face.
Vector3 NavAgent::PastOthers(Vector3 at) const {
  constexpr float kToTheRight = 0.3f;
  for (const NavAgent* other : all_) {
    if (other == this || (other->velocity_ > 0 && other->avoidancePriority >= avoidancePriority)) continue;
    const Vector3 place = OnGround(other->Owner().Position()), off = at - place;
    const float room = radius + other->radius, distance = glm::length(off);
    if (distance >= room) continue;
    const Vector3 away = glm::normalize((distance > 0 ? off / distance : Vector3(0)) + kToTheRight * Owner().Right());
    if (const Vector3 beside = place + away * room; ground_->IsFree(beside)) at = beside;
  }
  return at;
}
