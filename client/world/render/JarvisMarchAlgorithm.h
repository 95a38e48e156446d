#pragma once

#include <cstddef>
#include <span>
#include <utility>
#include <vector>

#include "engine/core/Math.h"

namespace Rendering {

struct Triangle {
  engine::Vector3 v1, v2, v3;
};

// A side of a triangle, linked so that code can walk over a mesh from one triangle to the next. The pointers do not own
// their targets.
struct HalfEdge {
  explicit HalfEdge(const engine::Vector3& from) : v(from) {}

  engine::Vector3 v;
  const Triangle* t = nullptr;
  HalfEdge *nextEdge = nullptr, *prevEdge = nullptr;  // sides of the same triangle
  HalfEdge* oppositeEdge = nullptr;                   // the same side in the adjacent triangle
};

// A corner of an outline, linked to its neighbors. The pointers do not own their targets.
struct Vertex {
  explicit Vertex(const engine::Vector3& position) : position(position) {}
  bool operator==(const Vertex& other) const { return position == other.position; }
  std::size_t GetHashCode() const;

  engine::Vector3 position;
  HalfEdge* halfEdge = nullptr;
  const Triangle* triangle = nullptr;
  Vertex *prevVertex = nullptr, *nextVertex = nullptr;
  bool isReflex = false, isConvex = false;  // which way the outline turns here
  bool isEar = false;
  // True: hulls begin at the highest point; false: at the point with the smallest x.
  static inline bool useXYPlane = false;
};

struct Edge {
  Edge(const Vertex& v1, const Vertex& v2) : v1(v1), v2(v2) {}
  Edge(const engine::Vector3& v1, const engine::Vector3& v2) : v1(v1), v2(v2) {}
  static engine::Vector2 GetVertex2D(const Vertex& v) { return {v.position.x, v.position.z}; }
  void FlipEdge() { std::swap(v1, v2); }

  Vertex v1, v2;
  bool isIntersecting = false;
};

// Outlines and triangles of points in a plane, such as the ground. The plane is viewed along the direction (1, 1, 1),
// and must not be parallel to it.
struct JarvisMarchAlgorithm {
  using Points = std::span<const engine::Vector3>;

  // Returns the convex hull of the points, including those that lie on its sides. Empty for fewer than three points;
  // three points are returned as they are.
  static std::vector<engine::Vector3> GetConvexHull(Points points);

  static std::vector<Triangle> TriangulateConvexPolygon(Points hull);
  // For any outline that doesn't intersect itself, in either winding.
  static std::vector<Triangle> TriangulateConcavePolygon(Points outline);
  static std::vector<Triangle> TriangulatePoints(Points points);

  static bool AreEdgesIntersecting(const Edge& edge1, const Edge& edge2);  // `edge2` counts as an endless line
  static float norm2(const engine::Vector3& a) { return glm::dot(a, a); }
  static void CheckIfReflexOrConvex(Vertex& v);
  // Adds the vertex to `earVertices` if its corner can be cut off: it is convex, and contains no reflex vertex.
  static void IsVertexEar(Vertex& v, const std::vector<Vertex*>& vertices, std::vector<Vertex*>& earVertices);
};

}  // namespace Rendering
