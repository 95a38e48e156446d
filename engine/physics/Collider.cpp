/*
 * Finds where a ray enters a box or a sphere, and tells the ColliderTree when colliders are
 * enabled, disabled or reshaped. Hit converts the ray to the object's space, lets the FindEntry of
 * the shape do the test there, and converts the result back to world space.
 */
#include "engine/physics/Collider.h"

#include <algorithm>
#include <cmath>

#include "engine/physics/ColliderTree.h"
#include "engine/scene/SceneObject.h"

namespace engine {

REGISTER_CLASS(Collider, Component);
REGISTER_CLASS(BoxCollider, Collider);
REGISTER_CLASS(SphereCollider, Collider);

namespace {

// Returns the axes of the object's space. Flattened objects, such as pictures, get a tiny thickness, so that rays can
// be converted to that space.
glm::mat3 Axes(const Matrix& matrix) {
  glm::mat3 axes(matrix);
  for (int i = 0; i < 3; ++i) {
    // A scale of zero leaves an axis of zeros, and the matrix has no inverse. The cross product of
    // the other two axes stands in for it, perpendicular to both.
    if (axes[i] == Vector3(0)) axes[i] = 1e-4f * glm::cross(axes[(i + 1) % 3], axes[(i + 2) % 3]);
  }
  return axes;
}

}  // namespace

Bounds Collider::WorldBounds() const { return LocalBounds().Transformed(Owner().LocalToWorld()); }

std::optional<RayHit> Collider::Hit(const Ray& ray, float maxLength) {
  if (!IsActiveAndEnabled()) return {};
  const Matrix& toWorld = Owner().LocalToWorld();
  const glm::mat3 toLocal = glm::inverse(Axes(toWorld));
  // Normalized before the conversion, so that entry->at is a distance in the world. At scale 2 the
  // local direction has length 0.5, and a local gap of 2 gives 4.
  const Vector3 direction = glm::normalize(ray.direction);
  const auto entry = FindEntry({toLocal * (ray.origin - Vector3(toWorld[3])), toLocal * direction});
  // Written as a negation so that NaN is rejected too.
  if (!entry || !(entry->at <= maxLength)) return {};
  // Normals need the inverse transpose to stay perpendicular to the surface when the scale is
  // uneven.
  return RayHit{this, ray.origin + direction * entry->at, glm::normalize(glm::transpose(toLocal) * entry->normal),
                entry->at};
}

void Collider::OnEnable() { ColliderTree::Instance().Add(*this); }
void Collider::OnDisable() { ColliderTree::Instance().Remove(*this); }
// Does nothing while the collider is outside the tree; Add reads the current bounds later.
void Collider::NotifyShapeChanged() { ColliderTree::Instance().UpdateShape(*this); }

// ---- Box

void BoxCollider::SetCenter(const Vector3& center) {
  box_.center = center;
  NotifyShapeChanged();
}

void BoxCollider::SetSize(const Vector3& size) {
  box_.size = glm::abs(size);
  NotifyShapeChanged();
}

void BoxCollider::Remember(InitialState& initialState) {
  Collider::Remember(initialState);
  // The box is copied now, and restored through the setters so that the tree is updated.
  initialState.Add([this, box = box_] {
    SetCenter(box.center);
    SetSize(box.size);
  });
}

std::optional<Collider::Entry> BoxCollider::FindEntry(const Ray& ray) {
  // The ray is in the box from its last entry into a pair of faces until it first leaves one. With
  // half 1, from -3 and speed 1, it enters at 2 and leaves at 4. Starting at -1 means that a ray
  // from inside, whose entries are all negative, gives nothing.
  Entry entry{-1, {}};
  float leave = kInfiniteLength;
  for (int axis = 0; axis < 3; ++axis) {
    const float from = ray.origin[axis] - box_.center[axis], half = box_.size[axis] / 2, speed = ray.direction[axis];
    if (speed == 0) {
      if (std::abs(from) > half) return {};
      continue;
    }
    const float in = (-std::copysign(half, speed) - from) / speed;
    leave = std::min(leave, (std::copysign(half, speed) - from) / speed);
    if (in <= entry.at) continue;
    entry = {in, Vector3(0)};
    entry.normal[axis] = -std::copysign(1.0f, speed);
  }
  if (entry.at < 0 || entry.at > leave) return {};
  return entry;
}

// ---- Sphere

void SphereCollider::SetCenter(const Vector3& center) {
  center_ = center;
  NotifyShapeChanged();
}

void SphereCollider::SetRadius(float radius) {
  radius_ = std::abs(radius);
  NotifyShapeChanged();
}

std::optional<Collider::Entry> SphereCollider::FindEntry(const Ray& ray) {
  const Vector3 from = ray.origin - center_;
  const float speed = glm::length(ray.direction);
  const Vector3 direction = ray.direction / speed;
  const float nearest = -glm::dot(from, direction);  // distance along the ray to the point closest to the center
  const Vector3 gap = from + direction * nearest;
  // The square of half the chord: radius 5 and a gap of 3 give 16, so the ray enters 4 before the
  // nearest point.
  const float depth = radius_ * radius_ - glm::dot(gap, gap);
  if (depth < 0) return {};
  const float at = nearest - std::sqrt(depth);
  if (at < 0) return {};
  // Divided by speed to give a multiple of the original direction. The normal is as long as the
  // radius; Hit normalizes it.
  return Entry{at / speed, from + direction * at};
}

}  // namespace engine
