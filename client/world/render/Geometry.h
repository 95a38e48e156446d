#pragma once

#include "engine/core/Math.h"

namespace Rendering {

// Tests for points, lines and triangles. In 3D, all points must be in one plane, which is viewed along the direction
// (1, 1, 1), and must not be parallel to it.
struct Geometry {
  using Vector2 = engine::Vector2;
  using Vector3 = engine::Vector3;

  // Returns a positive number on one side of the line from `a` to `b`, a negative one on the other, and 0 on the line.
  // In 3D, the number does not depend on how far `p` is from `a` and `b`.
  static float IsAPointLeftOfVectorOrOnTheLine(Vector2 a, Vector2 b, Vector2 p);
  static float IsAPointLeftOfVectorOrOnTheLine(const Vector3& a, const Vector3& b, const Vector3& p);

  // Proportional to the signed area between the two vectors.
  static float Determinant(const Vector3& a, const Vector3& b);
  static float Determinant(const Vector3& a, const Vector3& b, const Vector3& c) {
    return glm::dot(a, glm::cross(b, c));
  }

  // Also true if the points are on one line.
  static bool IsTriangleOrientedClockwise(Vector2 p1, Vector2 p2, Vector2 p3);
  static bool IsTriangleOrientedClockwise(const Vector3& p1, const Vector3& p2, const Vector3& p3);

  // Points on the edges are not inside.
  static bool IsPointInTriangle(Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p);
  static bool IsPointInTriangle(const Vector3& p1, const Vector3& p2, const Vector3& p3, const Vector3& p);

  // Parallel lines never intersect.
  static bool AreLinesIntersecting(Vector2 l1_p1, Vector2 l1_p2, Vector2 l2_p1, Vector2 l2_p2,
                                   bool shouldIncludeEndPoints);
};

}  // namespace Rendering
