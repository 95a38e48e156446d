/*
 * Each maker collects its vertices and triangles in a local Builder and hands them to the mesh in
 * one go at the end, replacing what the mesh held. Faces that need different normals get vertices
 * of their own, so that their edges stay sharp. Triangles run clockwise as seen from the front,
 * with x to the right, y up and z away from the viewer.
 */
#include "engine/render/Shapes.h"

#include <array>
#include <cmath>
#include <numbers>
#include <stdexcept>

namespace engine::shapes {
namespace {

constexpr float kFullCircle = 2 * std::numbers::pi_v<float>;

// Keeps parallel lists: entry i of vertices_, normals_ and uv_ belongs to the same vertex, and
// indices_ names three such entries per triangle. Add extends all three lists together, so indices
// it has returned stay valid.
class Builder {
 public:
  std::uint32_t Add(const Vector3& vertex, const Vector3& normal, Vector2 uv) {
    vertices_.push_back(vertex);
    normals_.push_back(glm::normalize(normal));
    uv_.push_back(uv);
    return static_cast<std::uint32_t>(vertices_.size() - 1);
  }
  void AddTriangle(std::uint32_t a, std::uint32_t b, std::uint32_t c) { indices_.insert(indices_.end(), {a, b, c}); }
  // Adds a face with these corners, as seen from the front: bottom left, top left, top right, bottom right.
  void AddQuad(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    AddTriangle(a, b, d);
    AddTriangle(b, c, d);
  }
  // Adds a face with the edges `right` and `up`.
  void AddFace(const Vector3& bottomLeft, const Vector3& right, const Vector3& up) {
    // In this order the product points at the viewer: up (0, 1, 0) and right (1, 0, 0) give (0, 0,
    // -1), towards a camera that looks along z.
    const Vector3 normal = glm::cross(up, right);
    const std::uint32_t first = Add(bottomLeft, normal, {0, 0});
    Add(bottomLeft + up, normal, {0, 1});
    Add(bottomLeft + up + right, normal, {1, 1});
    Add(bottomLeft + right, normal, {1, 0});
    AddQuad(first, first + 1, first + 2, first + 3);
  }
  void FillMesh(Mesh& mesh) const {
    mesh.Clear();
    mesh.SetVertices(vertices_);
    mesh.SetNormals(normals_);
    mesh.SetUv(uv_);
    mesh.SetTriangles(indices_);
  }

 private:
  std::vector<Vector3> vertices_, normals_;
  std::vector<Vector2> uv_;
  std::vector<std::uint32_t> indices_;
};

}  // namespace

void MakePlane(Mesh& mesh) {
  Builder builder;
  builder.AddFace({-0.5f, 0, -0.5f}, {1, 0, 0}, {0, 0, 1});
  builder.FillMesh(mesh);
}

void MakeCube(Mesh& mesh) {
  Builder builder;
  const Vector3 x(1, 0, 0), y(0, 1, 0), z(0, 0, 1);
  const float half = 0.5f;
  builder.AddFace({-half, -half, -half}, x, y);  // front, as a camera that looks along z sees it
  builder.AddFace({half, -half, half}, -x, y);
  builder.AddFace({-half, -half, half}, -z, y);
  builder.AddFace({half, -half, -half}, z, y);
  builder.AddFace({-half, half, -half}, x, z);
  builder.AddFace({-half, -half, half}, x, -z);
  builder.FillMesh(mesh);
}

void MakeSphere(Mesh& mesh) {
  constexpr std::uint32_t kRings = 12, kSides = 24;
  Builder builder;
  for (std::uint32_t ring = 0; ring <= kRings; ++ring) {
    const float v = static_cast<float>(ring) / kRings, latitude = (v - 0.5f) * kFullCircle / 2;
    for (std::uint32_t side = 0; side <= kSides; ++side) {
      const float u = static_cast<float>(side) / kSides, angle = u * kFullCircle;
      const Vector3 normal(std::cos(latitude) * std::cos(angle), std::sin(latitude),
                           std::cos(latitude) * std::sin(angle));
      const std::uint32_t vertex = builder.Add(normal * 0.5f, normal, {u, v});
      // The vertex below this one is kSides + 1 = 25 places back, since each ring repeats its
      // first point with u = 1 to close the texture. Vertex 26, for example, completes the face 0,
      // 25, 26, 1. At a pole the whole ring lies in one point, so half of each face there has no
      // area.
      if (ring > 0 && side > 0) builder.AddQuad(vertex - kSides - 2, vertex - 1, vertex, vertex - kSides - 1);
    }
  }
  builder.FillMesh(mesh);
}

void MakePrism(Mesh& mesh, int sides, float topScale, bool isRound) {
  Builder builder;
  const auto corner = [&](float at) {  // the point on the rim where side `at` begins
    const float angle = at / static_cast<float>(sides) * kFullCircle;
    return Vector3(std::cos(angle) * 0.5f, 0, std::sin(angle) * 0.5f);
  };
  const Vector3 low(0, -0.5f, 0), high(0, 0.5f, 0);
  const std::uint32_t bottom = builder.Add(low, low, {0.5f, 0.5f});
  const std::uint32_t top = builder.Add(high, high, {0.5f, 0.5f});
  for (int side = 0; side < sides; ++side) {
    const auto at = static_cast<float>(side);
    const std::array ends = {corner(at), corner(at + 1)};
    std::array<std::uint32_t, 2> wallLow{}, wallHigh{}, rimLow{}, rimHigh{};
    for (std::size_t end = 0; end < 2; ++end) {
      // A flat side takes the direction of its middle for both ends. A round one takes that of
      // each end, which the next side shares, so the shading continues across the edge.
      const Vector3 outwards = isRound ? ends[end] : corner(at + 0.5f);
      // A round wall moves inwards by (1 - topScale) / 2 over its height of 1, so its normal rises
      // by the same amount: 0.5 for a cone with topScale 0.
      const Vector3 normal = glm::normalize(outwards) + Vector3(0, (1 - topScale) / 2, 0);
      const float u = (at + static_cast<float>(end)) / static_cast<float>(sides);
      const Vector2 capUv(ends[end].x + 0.5f, ends[end].z + 0.5f);
      wallLow[end] = builder.Add(ends[end] + low, normal, {u, 0});
      wallHigh[end] = builder.Add(ends[end] * topScale + high, normal, {u, 1});
      rimLow[end] = builder.Add(ends[end] + low, low, capUv);
      rimHigh[end] = builder.Add(ends[end] * topScale + high, high, capUv);
    }
    builder.AddQuad(wallLow[0], wallHigh[0], wallHigh[1], wallLow[1]);
    // The top winds the other way than the bottom, because it is seen from the opposite side. With
    // topScale 0 it is a mere point and needs no triangles.
    if (topScale != 0) builder.AddTriangle(top, rimHigh[1], rimHigh[0]);
    builder.AddTriangle(bottom, rimLow[0], rimLow[1]);
  }
  builder.FillMesh(mesh);
}

void MakeFaces(Mesh& mesh, std::span<const Vector3> points, std::span<const std::vector<int>> faces) {
  Builder builder;
  for (const std::vector<int>& face : faces) {
    if (face.size() < 3) throw std::runtime_error("a face has fewer than three corners");
    const auto point = [&](std::size_t corner) {
      const auto number = static_cast<std::size_t>(face[corner]);
      // The cast turns a negative index into a huge number, so this comparison catches it too. The
      // mesh is still unchanged when this throws.
      if (number >= points.size()) throw std::runtime_error("a face has a corner outside the list of points");
      return points[number];
    };
    // The first three corners give the normal of the whole face, so they must not lie on one line.
    const Vector3 normal = glm::cross(point(1) - point(0), point(2) - point(0));
    const std::uint32_t first = builder.Add(point(0), normal, {0, 0});
    for (std::size_t corner = 1; corner < face.size(); ++corner) {
      const std::uint32_t vertex = builder.Add(point(corner), normal, {0, 0});
      // Fans out from the first corner, which suits convex faces: four corners give 0, 1, 2 and 0,
      // 2, 3.
      if (corner > 1) builder.AddTriangle(first, vertex - 1, vertex);
    }
  }
  builder.FillMesh(mesh);
}

}  // namespace engine::shapes
