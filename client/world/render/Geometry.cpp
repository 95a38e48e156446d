/*
 * Answers questions about orientation and containment by the signs of doubled areas, without
 * computing angles. The triangle tests build on IsAPointLeftOfVectorOrOnTheLine in 2D and on
 * Determinant in 3D, while AreLinesIntersecting solves for the crossing point itself.
 */
#include "client/world/render/Geometry.h"

namespace Rendering {

// For a = (0, 0), b = (1, 0) and p = (0, 1) this gives 0 * -1 - (-1 * 1) = 1, so positive means
// left of the way from a to b, with y up.
float Geometry::IsAPointLeftOfVectorOrOnTheLine(Vector2 a, Vector2 b, Vector2 p) {
  return (a.x - p.x) * (b.y - p.y) - (a.y - p.y) * (b.x - p.x);
}

float Geometry::IsAPointLeftOfVectorOrOnTheLine(const Vector3& a, const Vector3& b, const Vector3& p) {
  const float lengths = glm::length(p - a) * glm::length(p - b);
  // If p coincides with a or b, the product is 0, and returning 0 avoids the division.
  return lengths > 0 ? Determinant(p - a, p - b) / lengths : 0;
}

// Equals the dot product of a with the cross product of b and (1, 1, 1), which is why vectors
// parallel to that direction add nothing.
float Geometry::Determinant(const Vector3& a, const Vector3& b) {
  return a.x * (b.y - b.z) - a.y * (b.x - b.z) + a.z * (b.x - b.y);
}

bool Geometry::IsTriangleOrientedClockwise(Vector2 p1, Vector2 p2, Vector2 p3) {
  return !(IsAPointLeftOfVectorOrOnTheLine(p1, p2, p3) > 0);
}

bool Geometry::IsTriangleOrientedClockwise(const Vector3& p1, const Vector3& p2, const Vector3& p3) {
  return !(Determinant(p2 - p1, p3 - p1) > 0);
}

// Whether all three have the same sign, and none is 0.
static bool AreOnOneSide(float a, float b, float c) { return (a > 0 && b > 0 && c > 0) || (a < 0 && b < 0 && c < 0); }

bool Geometry::IsPointInTriangle(Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p) {
  // The edges are taken in turn around the triangle, so an inner point is on the same side of all
  // three, whichever way the triangle winds.
  return AreOnOneSide(IsAPointLeftOfVectorOrOnTheLine(p1, p2, p), IsAPointLeftOfVectorOrOnTheLine(p2, p3, p),
                      IsAPointLeftOfVectorOrOnTheLine(p3, p1, p));
}

bool Geometry::IsPointInTriangle(const Vector3& p1, const Vector3& p2, const Vector3& p3, const Vector3& p) {
  return AreOnOneSide(Determinant(p2 - p1, p - p1), Determinant(p3 - p2, p - p2), Determinant(p1 - p3, p - p3));
}

bool Geometry::AreLinesIntersecting(Vector2 l1_p1, Vector2 l1_p2, Vector2 l2_p1, Vector2 l2_p2,
                                    bool shouldIncludeEndPoints) {
  const Vector2 first = l1_p2 - l1_p1, second = l2_p2 - l2_p1, apart = l2_p1 - l1_p1;
  const auto cross = [](Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; };
  const float denominator = cross(first, second);
  // This also catches segments of zero length, and those that overlap on one line.
  if (denominator == 0) return false;
  const auto isWithin = [&](float fraction) {
    return shouldIncludeEndPoints ? fraction >= 0 && fraction <= 1 : fraction > 0 && fraction < 1;
  };
  // Each quotient is the crossing's position along one segment. For (0, 0)-(2, 2) and (0, 2)-(2,
  // 0) the denominator is -8 and both numerators are -4, so they cross at 0.5 of each.
  return isWithin(cross(apart, second) / denominator) && isWithin(cross(apart, first) / denominator);
}

}  // namespace Rendering
