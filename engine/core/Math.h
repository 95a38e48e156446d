#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

// Space is left-handed: x right, y up, z forward. Angles are in degrees. Euler angles turn about z, then x, then y.
// A Matrix keeps its basis in columns 0 to 2 and its translation in column 3; the element in row r and column c is
// matrix[c][r].
namespace engine {

using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat;
using Matrix = glm::mat4;

inline constexpr Quaternion kNoRotation{1, 0, 0, 0};

struct Color {  // usually 0 to 1, but not clamped
  float r = 1, g = 1, b = 1, a = 1;
  // Hues from 0 to 1 run from red through green and blue back to red.
  static Color FromHsv(float hue, float saturation, float value);
  bool operator==(const Color&) const = default;
};

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  bool Contains(Vector2 point) const {
    return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
  }
  bool operator==(const Rect&) const = default;
};

struct Bounds {  // an axis-aligned box
  Vector3 center{0}, size{0};
  Vector3 Min() const { return center - size * 0.5f; }
  Vector3 Max() const { return center + size * 0.5f; }
  void Include(const Vector3& point);
  void Include(const Bounds& other);
  Bounds Transformed(const Matrix& matrix) const;  // the axis-aligned box around the transformed box
};

struct Ray {
  Vector3 origin{0}, direction{0, 0, 1};
  Vector3 At(float distance) const { return origin + direction * distance; }
};

struct Plane {  // the points p with dot(normal, p) + distance = 0
  Vector3 normal{0, 1, 0};
  float distance = 0;
  static Plane Through(const Vector3& point, const Vector3& normal);
  // Where the ray's line intersects the plane. `distance` is measured along the ray: negative behind its origin, 0 if
  // parallel. `hit` is true only if the plane is in front.
  struct Intersection {
    bool hit;
    float distance;
  };
  Intersection Intersect(const Ray& ray) const;
};

Quaternion FromEuler(const Vector3& degrees);
Vector3 ToEuler(const Quaternion& rotation);  // each 0 to 360
Quaternion AngleAxis(float degrees, const Vector3& axis);
// Rotates +z to `forward`, and +y as close to `up` as possible. Does not rotate if `forward` has no length.
Quaternion LookRotation(const Vector3& forward, const Vector3& up = {0, 1, 0});
Quaternion FromToRotation(const Vector3& from, const Vector3& to);
Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maxDegrees);
float Angle(const Quaternion& a, const Quaternion& b);

Matrix Compose(const Vector3& position, const Quaternion& rotation, const Vector3& scale);

float Clamp01(float value);
float Lerp(float from, float to, float t);  // t clamped to 0..1
Vector3 Lerp(const Vector3& from, const Vector3& to, float t);
Quaternion Slerp(const Quaternion& from, const Quaternion& to, float t);
Color Lerp(const Color& from, const Color& to, float t);
float MoveTowards(float from, float to, float maxStep);
Vector3 MoveTowards(const Vector3& from, const Vector3& to, float maxStep);

// Whether both are equal except for rounding errors.
bool Near(const Vector3& a, const Vector3& b);
bool Near(const Quaternion& a, const Quaternion& b);

}  // namespace engine
