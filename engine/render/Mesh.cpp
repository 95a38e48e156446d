/*
 * Keeps vertices and triangles in memory and copies them to OpenGL buffers when a draw needs them.
 * The submeshes share `indices_`, where they lie one after another without gaps, each with a start
 * and a count. Changes take a new version, which Bind compares with the uploaded one to decide
 * whether to upload again. DrawBound relies on a preceding Bind that returned true.
 */
#include "engine/render/Mesh.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <stdexcept>

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/render/DrawStatistics.h"

namespace engine {

REGISTER_CLASS(Mesh, Asset);

// All meshes share this counter, so versions also differ between meshes, not just between states
// of one.
std::uint32_t Mesh::NextVersion() {
  static std::uint32_t last = 0;
  return ++last;
}

// For changes that can affect the vertices. Those to triangles or normals alone take a new version
// directly and keep the bounds.
void Mesh::MarkChanged() {
  version_ = NextVersion();
  isBoundsKnown_ = false;
}

// ---- Triangles

void Mesh::SetSubmeshCount(int count) {
  // There is always at least one submesh, so back() is valid below.
  const auto newCount = static_cast<std::size_t>(std::max(count, 1));
  submeshes_.resize(newCount, {static_cast<std::uint32_t>(indices_.size()), 0});
  // Cuts off the indices of removed submeshes: with 6, 3 and 9 indices, a count of 2 keeps the
  // first 9. Added submeshes are empty and start at the end.
  indices_.resize(submeshes_.back().start + submeshes_.back().count);
  version_ = NextVersion();
}

// The span is valid only until the indices change. A submesh that does not exist throws.
std::span<const std::uint32_t> Mesh::Triangles(int submesh) const {
  const Submesh& part = submeshes_.at(submesh);
  return std::span(indices_).subspan(part.start, part.count);
}

// Replaces the range of one submesh and shifts those behind it. `indices` must not point into this
// mesh, because its elements move during the change.
void Mesh::SetTriangles(std::span<const std::uint32_t> indices, int submesh) {
  if (indices.size() % 3 != 0) throw std::invalid_argument("the number of corners must be a multiple of 3");
  Submesh& part = submeshes_.at(submesh);
  const auto first = indices_.begin() + part.start;
  const auto count = static_cast<std::uint32_t>(indices.size());
  if (count <= part.count) {
    indices_.erase(std::ranges::copy(indices, first).out, first + part.count);
  } else {
    const std::size_t common = part.count;
    std::ranges::copy(indices.first(common), first);
    // Growing from 6 to 9 corners overwrites 6 and inserts 3 before the next submesh.
    indices_.insert(first + part.count, indices.begin() + static_cast<std::ptrdiff_t>(common), indices.end());
  }
  // From 9 to 6 corners the change is 4294967293, which turns a following start of 9 into 6.
  const std::uint32_t change = count - part.count;  // wraps around if the submesh shrinks; adding it wraps back
  part.count = count;
  for (auto next = static_cast<std::size_t>(submesh) + 1; next < submeshes_.size(); ++next)
    submeshes_[next].start += change;
  version_ = NextVersion();
}

void Mesh::Clear() {
  for (auto* points : {&vertices_, &normals_}) points->clear();
  for (auto* coordinates : {&uv_, &uv2_}) coordinates->clear();
  colors_.clear();
  weights_.clear();
  bindPoses_.clear();
  indices_.clear();
  submeshes_.assign(1, {});
  MarkChanged();
}

void Mesh::RecalculateNormals() {
  normals_.assign(vertices_.size(), Vector3(0));
  for (std::size_t i = 0; i + 2 < indices_.size(); i += 3) {
    // at() throws for a corner without a vertex, which the unchecked access below relies on.
    const Vector3& a = vertices_.at(indices_[i]);
    const Vector3& b = vertices_.at(indices_[i + 1]);
    const Vector3& c = vertices_.at(indices_[i + 2]);
    const Vector3 normal = glm::cross(b - a, c - a);  // proportional to the area, so larger triangles count more
    for (std::size_t at = 0; at < 3; ++at) normals_[indices_[i + at]] += normal;
  }
  for (Vector3& normal : normals_) {
    const float length = glm::length(normal);
    // Vertices without a triangle, or with only degenerate ones, have no direction and get an
    // upward normal.
    normal = length > 0 ? normal / length : Vector3(0, 1, 0);
  }
  version_ = NextVersion();
}

// ---- Bounds

const Bounds& Mesh::GetBounds() const {
  if (!isBoundsKnown_) {
    isBoundsKnown_ = true;
    // Starting from the first vertex keeps the origin out of the box unless the vertices enclose
    // it.
    bounds_ = vertices_.empty() ? Bounds() : Bounds{vertices_.front(), Vector3(0)};
    Vector3 minCorner = bounds_.center, maxCorner = minCorner;
    for (const Vector3& vertex : vertices_) {
      minCorner = glm::min(minCorner, vertex);
      maxCorner = glm::max(maxCorner, vertex);
    }
    // The size is the full extent: corners (-1, 0, 0) and (3, 2, 0) give center (1, 1, 0) and size
    // (4, 2, 0).
    bounds_ = {(minCorner + maxCorner) * 0.5f, maxCorner - minCorner};
  }
  return bounds_;
}

// These bounds hold until MarkChanged discards them.
void Mesh::SetBounds(const Bounds& bounds) {
  bounds_ = bounds;
  isBoundsKnown_ = true;
  version_ = NextVersion();
}

// The next GetBounds does the computing, and also replaces bounds from SetBounds.
void Mesh::RecalculateBounds() { MarkChanged(); }

// ---- Combining

void Mesh::Append(const Piece& piece, std::vector<std::uint32_t>& indices) {
  const Mesh& mesh = *piece.mesh;
  const auto linearPart = glm::mat3(piece.matrix);
  const float volume = glm::determinant(linearPart);
  // The inverse transpose keeps normals perpendicular under uneven scale: a scale of (2, 1, 1)
  // multiplies them by (0.5, 1, 1). A matrix that flattens has no inverse.
  const auto normalMatrix = volume != 0 ? glm::transpose(glm::inverse(linearPart)) : linearPart;
  const auto valueAt = [](const auto& values, std::size_t index, const auto& defaultValue) {
    return values.empty() ? defaultValue : values[index];
  };

  constexpr std::uint32_t kUnused = ~0u;
  // The new index of each vertex that the piece uses.
  std::vector<std::uint32_t> newIndices(mesh.vertices_.size(), kUnused);
  // Earlier pieces may already be in `indices`, and their winding must not be swapped below.
  const std::size_t first = indices.size();
  for (const std::uint32_t index : mesh.Triangles(piece.submesh)) {
    // Copies a shared vertex once, and leaves out vertices that only other submeshes use.
    if (newIndices.at(index) == kUnused) {
      newIndices[index] = static_cast<std::uint32_t>(vertices_.size());
      vertices_.emplace_back(piece.matrix * Vector4(mesh.vertices_[index], 1));
      const Vector3 normal = normalMatrix * valueAt(mesh.normals_, index, Vector3(0, 1, 0));
      normals_.push_back(normal / std::max(glm::length(normal), 1e-20f));
      uv_.push_back(valueAt(mesh.uv_, index, Vector2(0)));
      uv2_.push_back(valueAt(mesh.uv2_, index, Vector2(0)));
      colors_.push_back(valueAt(mesh.colors_, index, Color()));
    }
    indices.push_back(newIndices[index]);
  }
  if (volume >= 0) return;
  // Restores the winding, which mirroring reverses.
  for (std::size_t i = first; i + 2 < indices.size(); i += 3) std::swap(indices[i], indices[i + 1]);
}

void Mesh::Combine(std::span<const Piece> pieces, bool intoOneSubmesh) {
  // No piece may refer to this mesh, since its data is gone from here on.
  Clear();
  std::vector<std::uint32_t> indices;
  int submesh = 0;
  for (const Piece& piece : pieces) {
    if (!piece.mesh) continue;
    Append(piece, indices);
    if (intoOneSubmesh) continue;
    SetSubmeshCount(submesh + 1);
    SetTriangles(indices, submesh);
    // Counts only pieces with a mesh, so the pieces A, null, B become submeshes 0 and 1.
    ++submesh;
    indices.clear();
  }
  if (intoOneSubmesh) SetTriangles(indices);

  // Append fills in defaults to keep the arrays as long as the vertices. An array that no piece
  // had holds nothing else and is dropped.
  const auto dropUnlessGiven = [&](auto& values, auto member) {
    const auto has = [member](const Piece& piece) { return piece.mesh && !(piece.mesh->*member).empty(); };
    if (std::ranges::none_of(pieces, has)) values.clear();
  };
  dropUnlessGiven(normals_, &Mesh::normals_);
  dropUnlessGiven(uv_, &Mesh::uv_);
  dropUnlessGiven(uv2_, &Mesh::uv2_);
  dropUnlessGiven(colors_, &Mesh::colors_);
  MarkChanged();
}

// ---- Upload and drawing

bool Mesh::IsValid() const {
  const auto matchesVertices = [this](const auto& values) {
    return values.empty() || values.size() == vertices_.size();
  };
  // An index past the end would make the device read outside the buffer.
  return matchesVertices(normals_) && matchesVertices(uv_) && matchesVertices(uv2_) && matchesVertices(colors_) &&
         std::ranges::all_of(indices_, [this](std::uint32_t index) { return index < vertices_.size(); });
}

bool Mesh::Bind() {
  if (!gl::HasDevice()) return false;
  // A handle from an ended device counts as empty, so the mesh is uploaded again for a new device.
  if (uploaded_ != version_ || !array_) Upload();
  if (!isDrawable_) return false;
  gl::BindVertexArray(array_.Name());
  // Without an array the shader reads this constant. It belongs to the context, not to the vertex
  // array, so it is set at each bind.
  if (colors_.empty()) glVertexAttrib4f(4, 1, 1, 1, 1);
  return true;
}

void Mesh::Upload() {
  // Set even if the mesh turns out to be invalid, so the error is logged once per change and not
  // at every draw.
  uploaded_ = version_;
  const bool isValid = IsValid();
  isDrawable_ = isValid && !indices_.empty();
  if (!isValid) log::Error("mesh {} has corners without a vertex, or values for only some vertices", Name());
  if (!array_) {
    array_.Make();
    vertexBuffer_.Make();
    indexBuffer_.Make();
  }
  if (!isDrawable_) return;

  // The buffer holds the attributes one after another. Their locations must match content/shaders/Common.glsl.
  gl::BindVertexArray(array_.Name());
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_.Name());
  const GLenum usage = isDynamic_ ? GL_DYNAMIC_DRAW : GL_STATIC_DRAW;
  const auto byteCount = [](const auto& values) {
    return static_cast<GLsizeiptr>(std::as_bytes(std::span(values)).size());
  };
  glBufferData(GL_ARRAY_BUFFER,
               byteCount(vertices_) + byteCount(normals_) + byteCount(uv_) + byteCount(uv2_) + byteCount(colors_),
               nullptr, usage);
  GLuint location = 0;
  GLintptr start = 0;
  // An absent attribute still uses up its location, so uv stays at 2 without normals. With 100
  // vertices of 12 bytes, the next attribute starts at byte 1200.
  const auto addAttribute = [&](const auto& values) {
    if (values.empty()) {
      glDisableVertexAttribArray(location++);
      return;
    }
    glBufferSubData(GL_ARRAY_BUFFER, start, byteCount(values), values.data());
    glVertexAttribPointer(location, sizeof(values[0]) / sizeof(float), GL_FLOAT, GL_FALSE, 0,
                          reinterpret_cast<void*>(start));
    glEnableVertexAttribArray(location++);
    start += byteCount(values);
  };
  addAttribute(vertices_);
  addAttribute(normals_);
  addAttribute(uv_);
  addAttribute(uv2_);
  addAttribute(colors_);
  // The vertex array remembers this binding, so it must already be bound here.
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_.Name());
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, byteCount(indices_), indices_.data(), usage);
  render::statistics.bytes += start + byteCount(indices_);
}

void Mesh::DrawBound(int submesh, int instances) const {
  // Unlike Triangles, this ignores a submesh that does not exist.
  if (submesh < 0 || submesh >= SubmeshCount()) return;
  const Submesh& part = submeshes_[submesh];
  if (part.count == 0) return;
  const auto count = static_cast<GLsizei>(part.count);
  ++render::statistics.calls;
  render::statistics.instances += instances;
  render::statistics.triangles += instances * count / 3;
  // With an index buffer bound, OpenGL takes the pointer as an offset in bytes: start 6 becomes
  // 24.
  const auto* start = reinterpret_cast<void*>(static_cast<std::uintptr_t>(part.start) * sizeof(std::uint32_t));
  if (instances == 1) {
    glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT, start);
  } else {
    glDrawElementsInstanced(GL_TRIANGLES, count, GL_UNSIGNED_INT, start, instances);
  }
}

}  // namespace engine
