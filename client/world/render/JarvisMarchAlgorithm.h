#pragma once

#include <span>
#include <vector>

#include "engine/core/Math.h"

namespace Rendering {

struct Triangle {
  engine::Vector3 v1, v2, v3;
};

// A side of a triangle in a mesh that is walked over from one triangle to the next. Who links them owns them.
struct HalfEdge {
  explicit HalfEdge(const engine::Vector3& from) : v(from) {}

  engine::Vector3 v;
  const Triangle* t = nullptr;
  HalfEdge *nextEdge = nullptr, *prevEdge = nullptr;  // of the same triangle
  HalfEdge* oppositeEdge = nullptr;                   // of the triangle beside it
};

// Outlines and triangles of points that lie in one plane, such as the ground. The plane must not contain the direction
// (1, 1, 1), along which it is looked at.
struct JarvisMarchAlgorithm {
  using Points = std::span<const engine::Vector3>;

  // The corners around all points, and the points between them on its sides. Nothing for fewer than three points.
  static std::vector<engine::Vector3> GetConvexHull(Points points);

  static std::vector<Triangle> TriangulateConvexPolygon(Points hull);
  // Of any outline that does not cross itself, whichever way it goes.
  static std::vector<Triangle> TriangulateConcavePolygon(Points outline);
  static std::vector<Triangle> TriangulatePoints(Points points);
};

}  // namespace Rendering
