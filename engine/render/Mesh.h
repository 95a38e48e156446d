#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Math.h"
#include "engine/physics/Surface.h"
#include "engine/render/Gl.h"

namespace engine {

// A surface of triangles. Seen from the front, their corners run clockwise. Each submesh is drawn with a material of
// its own. Normals, texture coordinates and colors are given for all vertices or for none.
class Mesh : public Asset, public Surface {
 public:
  std::span<const Vector3> Vertices() const { return vertices_; }
  std::span<const Vector3> Normals() const { return normals_; }
  std::span<const Vector2> Uv() const { return uv_; }
  std::span<const Vector2> Uv2() const { return uv2_; }
  std::span<const Color> Colors() const { return colors_; }
  void SetVertices(std::span<const Vector3> vertices) { Set(vertices_, vertices); }
  void SetNormals(std::span<const Vector3> normals) { Set(normals_, normals); }
  void SetUv(std::span<const Vector2> uv) { Set(uv_, uv); }
  void SetUv2(std::span<const Vector2> uv) { Set(uv2_, uv); }
  void SetColors(std::span<const Color> colors) { Set(colors_, colors); }

  int SubmeshCount() const { return static_cast<int>(submeshes_.size()); }
  void SetSubmeshCount(int count);
  std::span<const std::uint32_t> Triangles(int submesh = 0) const;  // three vertex indices per triangle
  void SetTriangles(std::span<const std::uint32_t> indices, int submesh = 0);

  // For SkinnedMeshRenderer: up to four bones per vertex, the strongest first, and each bone's bind pose, which is the
  // matrix from the mesh to the bone's space while the mesh is undeformed.
  struct BoneWeights {
    std::array<std::uint16_t, 4> bone{};
    std::array<float, 4> weight{};
  };
  std::span<const BoneWeights> Weights() const { return weights_; }
  std::span<const Matrix> BindPoses() const { return bindPoses_; }
  void SetWeights(std::span<const BoneWeights> weights) { Set(weights_, weights); }
  void SetBindPoses(std::span<const Matrix> poses) { Set(bindPoses_, poses); }

  void Clear();
  void MarkDynamic() { isDynamic_ = true; }  // for meshes that change often
  void RecalculateNormals();                 // averages the normals where triangles share vertices

  // Returns the bounding box of the vertices. SetBounds replaces it until the vertices change.
  const Bounds& GetBounds() const;
  void SetBounds(const Bounds& bounds);
  void RecalculateBounds();

  // Replaces the content with copies of all pieces, each transformed by its matrix, in one submesh or in one per piece.
  struct Piece {
    const Mesh* mesh = nullptr;
    int submesh = 0;
    Matrix matrix{1};
  };
  void Combine(std::span<const Piece> pieces, bool intoOneSubmesh = true);

  // ---- For colliders
  std::span<const Vector3> Points() const override { return vertices_; }
  std::span<const std::uint32_t> Indices() const override { return indices_; }

  // ---- For drawing
  std::uint32_t Version() const { return version_; }  // different after each change, and unique among all meshes
  bool Bind();                                        // false if there is nothing to draw
  void DrawBound(int submesh, int instances = 1) const;

 private:
  struct Submesh {  // range in indices_
    std::uint32_t start = 0, count = 0;
  };

  template <class Value>
  void Set(std::vector<Value>& values, std::span<const Value> newValues) {
    values.assign(newValues.begin(), newValues.end());
    MarkChanged();
  }
  static std::uint32_t NextVersion();
  void MarkChanged();
  void Append(const Piece& piece, std::vector<std::uint32_t>& indices);
  bool IsValid() const;
  void Upload();

  std::vector<Vector3> vertices_, normals_;
  std::vector<Vector2> uv_, uv2_;
  std::vector<Color> colors_;
  std::vector<BoneWeights> weights_;
  std::vector<Matrix> bindPoses_;
  std::vector<std::uint32_t> indices_;  // of all submeshes, one after another
  std::vector<Submesh> submeshes_ = std::vector<Submesh>(1);
  mutable Bounds bounds_;
  mutable bool isBoundsKnown_ = true;
  bool isDynamic_ = false;
  std::uint32_t version_ = NextVersion();

  std::uint32_t uploaded_ = 0;  // version of the data on the device
  bool isDrawable_ = false;
  gl::Handle array_{gl::Handle::Kind::VertexArray};
  gl::Handle vertexBuffer_{gl::Handle::Kind::Buffer};
  gl::Handle indexBuffer_{gl::Handle::Kind::Buffer};
};

}  // namespace engine
