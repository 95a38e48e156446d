#include "client/world/render/JarvisMarchAlgorithm.h"

#include <algorithm>
#include <array>
#include <functional>
#include <tuple>

#include "client/world/render/Geometry.h"

namespace Rendering {
namespace {

using engine::Vector3;
using Points = JarvisMarchAlgorithm::Points;

constexpr float kLineTolerance = 0.00001f;

// Returns the signed area of the triangle as seen along (1, 1, 1), up to a constant factor: negative for the opposite
// winding, 0 for a line.
float SignedArea(const Vector3& a, const Vector3& b, const Vector3& c) { return Geometry::Determinant(b - a, c - a); }

// Like `SignedArea`, but independent of how far `a` and `b` are from `from`.
float Turn(const Vector3& from, const Vector3& a, const Vector3& b) {
  return Geometry::IsAPointLeftOfVectorOrOnTheLine(a, b, from);
}

auto SweepSortKey(const Vector3& point) { return std::tuple(point.x, point.z, point.y); }
auto HeightSortKey(const Vector3& point) { return std::tuple(point.y, -point.z); }

}  // namespace

std::vector<Vector3> JarvisMarchAlgorithm::GetConvexHull(Points points) {
  if (points.size() < 3) return {};
  if (points.size() == 3) return {points.begin(), points.end()};
  std::vector<Vector3> remaining(points.begin(), points.end());
  std::ranges::sort(remaining, {}, SweepSortKey);
  remaining.erase(std::unique(remaining.begin(), remaining.end()), remaining.end());
  const auto start = Vertex::useXYPlane ? std::ranges::max_element(remaining, {}, HeightSortKey) : remaining.begin();
  const Vector3 first = *start;
  remaining.erase(start);
  std::vector<Vector3> hull{first};
  while (!remaining.empty()) {
    const Vector3 current = hull.back();
    const auto isNearer = [&](const Vector3& a, const Vector3& b) {
      return glm::distance(a, current) < glm::distance(b, current);
    };
    Vector3 next = remaining.front();
    for (const Vector3& point : remaining) {
      const float turn = Turn(current, next, point);
      if (turn < -kLineTolerance || (turn <= kLineTolerance && isNearer(next, point))) next = point;
    }
    const auto isOffLine = [&](const Vector3& point) { return std::abs(Turn(current, next, point)) > kLineTolerance; };
    const auto firstOnLine = std::partition(remaining.begin(), remaining.end(), isOffLine);
    std::vector<Vector3> side(firstOnLine, remaining.end());
    remaining.erase(firstOnLine, remaining.end());
    std::ranges::sort(side, isNearer);
    const auto end = std::ranges::find(side, first);
    hull.insert(hull.end(), side.begin(), end);
    if (end != side.end()) break;
    if (current == first) remaining.push_back(first);  // from now on, `first` can close the outline
  }
  return hull;
}

std::vector<Triangle> JarvisMarchAlgorithm::TriangulateConvexPolygon(Points hull) {
  std::vector<Triangle> triangles;
  for (std::size_t i = 2; i < hull.size(); ++i) triangles.push_back({hull[0], hull[i - 1], hull[i]});
  return triangles;
}

// Ear clipping: repeatedly cuts off a corner that contains no other point.
std::vector<Triangle> JarvisMarchAlgorithm::TriangulateConcavePolygon(Points outline) {
  std::vector<Vector3> remaining(outline.begin(), outline.end());
  float orientation = 0;
  for (std::size_t i = 2; i < outline.size(); ++i) orientation += SignedArea(outline[0], outline[i - 1], outline[i]);
  std::vector<Triangle> triangles;
  while (remaining.size() > 3) {
    const std::size_t count = remaining.size();
    std::size_t ear = 0;
    for (; ear < count; ++ear) {
      const Triangle corner{remaining[(ear + count - 1) % count], remaining[ear], remaining[(ear + 1) % count]};
      if (SignedArea(corner.v1, corner.v2, corner.v3) * orientation <= 0) continue;
      const auto isInside = [&](const Vector3& p) {
        return Geometry::IsPointInTriangle(corner.v1, corner.v2, corner.v3, p);
      };
      if (std::ranges::any_of(remaining, isInside)) continue;
      triangles.push_back({corner.v2, corner.v1, corner.v3});
      break;
    }
    // Without an ear, the rest is a line, or intersects itself.
    if (ear == count) return triangles.empty() ? TriangulateConvexPolygon(outline) : triangles;
    remaining.erase(remaining.begin() + static_cast<std::ptrdiff_t>(ear));
  }
  if (outline.size() == 3) return {{remaining[0], remaining[1], remaining[2]}};
  if (remaining.size() == 3) triangles.push_back({remaining[0], remaining[2], remaining[1]});
  return triangles;
}

// Adds the points from one side to the other, and connects each with the edges of the previous outline that face it.
std::vector<Triangle> JarvisMarchAlgorithm::TriangulatePoints(Points points) {
  struct Edge {
    Vector3 v1, v2;  // the inside is on the positive side
    bool operator==(const Edge&) const = default;
  };
  std::vector<Vector3> sorted(points.begin(), points.end());
  std::ranges::sort(sorted, {}, SweepSortKey);
  sorted.erase(std::unique(sorted.begin(), sorted.end()), sorted.end());
  std::vector<Triangle> triangles;
  std::vector<Edge> outline;
  for (std::size_t i = 1; i < sorted.size(); ++i) {
    const Vector3& point = sorted[i];
    const auto firstVisible = std::partition(outline.begin(), outline.end(), [&](const Edge& edge) {
      return Turn(edge.v1, edge.v2, point) >= -kLineTolerance;
    });
    const std::vector<Edge> visibleEdges(firstVisible, outline.end());
    outline.erase(firstVisible, outline.end());
    for (const Edge& edge : visibleEdges) {
      triangles.push_back({edge.v1, point, edge.v2});
      for (const Edge& side : {Edge{edge.v1, point}, Edge{point, edge.v2}}) {
        const auto twin = std::ranges::find(outline, Edge{side.v2, side.v1});  // the same edge of the adjacent triangle
        if (twin == outline.end()) {
          outline.push_back(side);
        } else {
          outline.erase(twin);
        }
      }
    }
    if (!visibleEdges.empty()) continue;
    // All points so far are on one line, so the outline runs along it and back.
    outline.push_back({sorted[i - 1], point});
    outline.push_back({point, sorted[i - 1]});
  }
  return triangles;
}

// ---- Vertices and edges

std::size_t Vertex::GetHashCode() const {
  const std::hash<float> hash;
  return hash(position.x) ^ hash(position.y) << 2 ^ hash(position.z) >> 2;
}

bool JarvisMarchAlgorithm::AreEdgesIntersecting(const Edge& edge1, const Edge& edge2) {
  const Vector3 a = edge1.v2.position - edge1.v1.position;
  const Vector3 b = edge2.v2.position - edge2.v1.position;
  const Vector3 c = edge2.v1.position - edge1.v1.position;
  const Vector3 normal = glm::cross(a, b);
  const float fraction = glm::dot(glm::cross(c, b), normal) / norm2(normal);
  return fraction >= 0 && fraction <= 1;  // false for parallel edges, whose `fraction` is NaN
}

void JarvisMarchAlgorithm::CheckIfReflexOrConvex(Vertex& v) {
  v.isReflex = Geometry::IsTriangleOrientedClockwise(v.prevVertex->position, v.position, v.nextVertex->position);
  v.isConvex = !v.isReflex;
}

void JarvisMarchAlgorithm::IsVertexEar(Vertex& v, const std::vector<Vertex*>& vertices,
                                       std::vector<Vertex*>& earVertices) {
  const auto isInTheWay = [&](const Vertex* other) {
    return other->isReflex &&
           Geometry::IsPointInTriangle(v.prevVertex->position, v.position, v.nextVertex->position, other->position);
  };
  v.isEar = !v.isReflex && std::ranges::none_of(vertices, isInTheWay);
  if (v.isEar) earVertices.push_back(&v);
}

}  // namespace Rendering
