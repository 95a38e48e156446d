#pragma once

#include <span>
#include <vector>

#include "engine/core/Math.h"

namespace Rendering {

struct Triangle {
  engine::Vector3 v1, v2, v3;
};

// A side of a triangle, linked so that code can walk over a mesh from one triangle to the next. The code that links
// them owns them.
struct HalfEdge {
  explicit HalfEdge(const engine::Vector3& from) : v(from) {}

  engine::Vector3 v;
  const Triangle* t = nullptr;
  HalfEdge *nextEdge = nullptr, *prevEdge = nullptr;  // sides of the same triangle
  HalfEdge* oppositeEdge = nullptr;                   // the same side in the adjacent triangle
};

// Outlines and triangles of points in a plane, such as the ground. The plane is viewed along the direction (1, 1, 1),
// and must not be parallel to it.
struct JarvisMarchAlgorithm {
  using Points = std::span<const engine::Vector3>;

  // Returns the corners of the outline around all points, and the points between them on its sides. Empty for fewer
  // than three points; three points are returned as they are.
  static std::vector<engine::Vector3> GetConvexHull(Points points);

  static std::vector<Triangle> TriangulateConvexPolygon(Points hull);
  // For any outline that doesn't intersect itself, in either winding.
  static std::vector<Triangle> TriangulateConcavePolygon(Points outline);
  static std::vector<Triangle> TriangulatePoints(Points points);
};

}  // namespace Rendering
