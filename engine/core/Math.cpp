/*
 * Implements geometry on top of glm: colours, boxes, planes, rotations and limited steps towards a
 * target. Apart from Include, which grows its own box, the functions return new values and keep no
 * state. Rotations are expected to be unit quaternions, and some functions build on others:
 * LookRotation falls back to FromToRotation, and RotateTowards measures with Angle. The tests
 * against 1e-6 and 0.999999 catch cases in which a direction or axis is no longer well defined.
 */
#include "engine/core/Math.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>

namespace engine {
namespace {

// The rotation whose basis is right, up, forward.
Quaternion FromBasis(const Vector3& right, const Vector3& up, const Vector3& forward) {
  return glm::normalize(glm::quat_cast(glm::mat3(right, up, forward)));
}

}  // namespace

Color Color::FromHsv(float hue, float saturation, float value) {
  const auto channel = [&](float shift) {
    // For green (hue 1/3), channel(4) gets |0 - 3| - 1 = 2, clamped to 1, so it returns the full
    // `value`; channel(0) gets |2 - 3| - 1 = 0 and returns value * (1 - saturation).
    const float along = std::abs(std::fmod(hue * 6 + shift, 6.0f) - 3) - 1;
    return value * (1 - saturation * (1 - Clamp01(along)));
  };
  return {channel(0), channel(4), channel(2), 1};
}

// A default Bounds already contains the origin, so a tight box has to start from its first point.
void Bounds::Include(const Vector3& point) { Include(Bounds{point, Vector3(0)}); }

void Bounds::Include(const Bounds& other) {
  // Both corners are taken before center and size change, because Min and Max derive from them.
  const Vector3 low = glm::min(Min(), other.Min());
  const Vector3 high = glm::max(Max(), other.Max());
  center = (low + high) * 0.5f;
  size = high - low;
}

Bounds Bounds::Transformed(const Matrix& matrix) const {
  const Vector3 half = size * 0.5f;
  Vector3 reach(0);
  // Absolute values add up the farthest reach of all corners. A cube of size 2 turned by 45
  // degrees about y reaches 0.707 + 0.707 = 1.414 along x, so its new size there is 2.83.
  for (int axis = 0; axis < 3; ++axis) reach += glm::abs(Vector3(matrix[axis])) * half[axis];
  return {Vector3(matrix * Vector4(center, 1)), reach * 2.0f};
}

Plane Plane::Through(const Vector3& point, const Vector3& normal) {
  const Vector3 unit = glm::normalize(normal);
  return {unit, -glm::dot(unit, point)};
}

Plane::Intersection Plane::Intersect(const Ray& ray) const {
  const float slope = glm::dot(ray.direction, normal);
  if (std::abs(slope) < 1e-6f) return {false, 0};
  // For the plane y = 5, `distance` is -5: a ray from the origin straight up gets 5, one straight
  // down gets -5 and no hit.
  const float hitDistance = -(glm::dot(ray.origin, normal) + distance) / slope;
  return {hitDistance > 0, hitDistance};
}

Quaternion FromEuler(const Vector3& degrees) {
  // The product of the rotations about y, x and z, in this order.
  const Vector3 half = glm::radians(degrees) * 0.5f;
  const Vector3 s = glm::sin(half), c = glm::cos(half);
  return {c.y * c.x * c.z + s.y * s.x * s.z, c.y * s.x * c.z + s.y * c.x * s.z, s.y * c.x * c.z - c.y * s.x * s.z,
          c.y * c.x * s.z - s.y * s.x * c.z};
}

Vector3 ToEuler(const Quaternion& rotation) {
  const glm::mat3 m = glm::mat3_cast(rotation);
  // Rounding can push the sine slightly past 1, for which asin would return NaN.
  const float sinX = std::clamp(-m[2][1], -1.0f, 1.0f);
  Vector3 angles;
  angles.x = std::asin(sinX);
  if (std::abs(sinX) < 0.999999f) {
    angles.y = std::atan2(m[2][0], m[2][2]);
    angles.z = std::atan2(m[0][1], m[1][1]);
  } else {  // straight up or down, y and z turn about the same axis, so y gets the whole angle
    // Looking straight down, (90, 50, 20) comes back as about (90, 30, 0), which is the same
    // rotation.
    angles.y = std::atan2(-m[0][2], m[0][0]);
    angles.z = 0;
  }
  angles = glm::degrees(angles);
  for (int axis = 0; axis < 3; ++axis) {
    if (angles[axis] < 0) angles[axis] += 360;
  }
  return angles;
}

Quaternion AngleAxis(float degrees, const Vector3& axis) {
  const float length = glm::length(axis);
  return length < 1e-6f ? kNoRotation : glm::angleAxis(glm::radians(degrees), axis / length);
}

Quaternion LookRotation(const Vector3& forward, const Vector3& up) {
  const float length = glm::length(forward);
  if (length < 1e-6f) return kNoRotation;
  const Vector3 z = forward / length;
  Vector3 x = glm::cross(up, z);
  // `up` is parallel to `forward` or has no length, so it cannot define a right axis.
  if (glm::length(x) < 1e-6f) return FromToRotation({0, 0, 1}, z);
  x = glm::normalize(x);
  return FromBasis(x, glm::cross(z, x), z);
}

Quaternion FromToRotation(const Vector3& from, const Vector3& to) {
  const Vector3 a = glm::normalize(from);
  const Vector3 b = glm::normalize(to);
  const float cosine = glm::dot(a, b);
  if (cosine > 0.999999f) return kNoRotation;
  if (cosine < -0.999999f) {
    // Opposite vectors have no unique axis, and their cross product vanishes. Any perpendicular
    // axis will do, so the helper must not be nearly parallel to `a`.
    const Vector3 side = std::abs(a.x) < 0.9f ? Vector3(1, 0, 0) : Vector3(0, 1, 0);
    return glm::angleAxis(glm::pi<float>(), glm::normalize(glm::cross(a, side)));
  }
  // This is the half-angle quaternion before scaling: at 90 degrees, (1, axis) normalizes to
  // (0.707, 0.707 * axis).
  return glm::normalize(Quaternion(1 + cosine, glm::cross(a, b)));
}

float Angle(const Quaternion& a, const Quaternion& b) {
  // q and -q are the same rotation, hence the absolute value.
  const float cosine = std::min(std::abs(glm::dot(a, b)), 1.0f);
  return cosine > 0.999999f ? 0 : glm::degrees(2 * std::acos(cosine));
}

Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maxDegrees) {
  const float angle = Angle(from, to);
  return angle <= maxDegrees ? to : glm::slerp(from, to, maxDegrees / angle);
}

Matrix Compose(const Vector3& position, const Quaternion& rotation, const Vector3& scale) {
  const glm::mat3 rotationMatrix = glm::mat3_cast(rotation);
  return Matrix(Vector4(rotationMatrix[0] * scale.x, 0), Vector4(rotationMatrix[1] * scale.y, 0),
                Vector4(rotationMatrix[2] * scale.z, 0), Vector4(position, 1));
}

float Clamp01(float value) { return std::clamp(value, 0.0f, 1.0f); }
float Lerp(float from, float to, float t) { return from + (to - from) * Clamp01(t); }
Vector3 Lerp(const Vector3& from, const Vector3& to, float t) { return from + (to - from) * Clamp01(t); }
Quaternion Slerp(const Quaternion& from, const Quaternion& to, float t) { return glm::slerp(from, to, Clamp01(t)); }
Color Lerp(const Color& from, const Color& to, float t) {
  return {Lerp(from.r, to.r, t), Lerp(from.g, to.g, t), Lerp(from.b, to.b, t), Lerp(from.a, to.a, t)};
}

float MoveTowards(float from, float to, float maxStep) {
  return std::abs(to - from) <= maxStep ? to : from + std::copysign(maxStep, to - from);
}
Vector3 MoveTowards(const Vector3& from, const Vector3& to, float maxStep) {
  const float distance = glm::length(to - from);
  // The test for 0 matters only if maxStep is negative; it prevents a division by zero.
  return distance <= maxStep || distance == 0 ? to : from + (to - from) * (maxStep / distance);
}

bool Near(const Vector3& a, const Vector3& b) { return glm::dot(a - b, a - b) < 1e-10f; }
bool Near(const Quaternion& a, const Quaternion& b) { return std::abs(glm::dot(a, b)) > 0.999999f; }

}  // namespace engine
