/*
 * Gathers squares and ribbons as four corners each and turns them into one mesh. The positions
 * hold only centers and ribbon ends; the direction travels as the normal and the offset from the
 * center as the second UV set, so the shader can turn each part toward the camera. Begin empties
 * the lists, the Add methods fill them in step, and End fills the mesh, which is reused from one
 * rebuild to the next.
 */
#include "engine/render/BillboardMesh.h"

#include <algorithm>

namespace engine {

void BillboardMesh::Begin() {
  positions_.clear();
  directions_.clear();
  offsets_.clear();
  uv_.clear();
  colors_.clear();
  boundsMargin_ = 0;
}

void BillboardMesh::AddSquare(const Vector3& center, float size, float degrees, const Color& color) {
  // The added 45 degrees point at a corner, so that at 0 degrees the sides are parallel to the
  // axes.
  const float angle = glm::radians(degrees + 45);
  const float reach = size * 0.70710678f;  // from the middle to a corner
  const Vector2 first(std::cos(angle) * reach, std::sin(angle) * reach);
  // The first corner turned by 90 degrees; the other two corners are the negatives of these.
  const Vector2 second(-first.y, first.x);
  const Vector3 noDirection(0);
  AddCorner(center, noDirection, first, {1, 1}, color);
  AddCorner(center, noDirection, second, {0, 1}, color);
  AddCorner(center, noDirection, -first, {0, 0}, color);
  AddCorner(center, noDirection, -second, {1, 0}, color);
  boundsMargin_ = std::max(boundsMargin_, reach);
}

void BillboardMesh::AddRibbon(const Vector3& from, const Vector3& to, float fromWidth, float toWidth,
                              const Color& fromColor, const Color& toColor) {
  const Vector3 direction = to - from;
  // Such a short segment has no usable direction, and a direction of zero is what squares have.
  if (glm::length(direction) < 1e-6f) return;
  AddCorner(from, direction, {0, fromWidth / 2}, {0, 1}, fromColor);
  AddCorner(from, direction, {0, -fromWidth / 2}, {0, 0}, fromColor);
  AddCorner(to, direction, {0, -toWidth / 2}, {1, 0}, toColor);
  AddCorner(to, direction, {0, toWidth / 2}, {1, 1}, toColor);
  boundsMargin_ = std::max({boundsMargin_, fromWidth / 2, toWidth / 2});
}

void BillboardMesh::AddCorner(const Vector3& position, const Vector3& direction, Vector2 offset, Vector2 uv,
                              const Color& color) {
  positions_.push_back(position);
  directions_.push_back(direction);
  offsets_.push_back(offset);
  uv_.push_back(uv);
  colors_.push_back(color);
}

Mesh* BillboardMesh::End() {
  if (positions_.empty()) return nullptr;
  if (!mesh_) {
    mesh_ = MakeAsset<Mesh>();
    mesh_->MarkDynamic();
  }
  const std::size_t squares = positions_.size() / 4;
  // The pattern depends only on the number of parts, so old indices stay and missing ones are
  // added. Going from 2 parts to 3 starts at corner 8 and adds 8, 9, 10, 8, 10, 11.
  for (auto first = static_cast<std::uint32_t>(indices_.size() / 6 * 4); indices_.size() < squares * 6; first += 4) {
    indices_.insert(indices_.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
  }
  // Cuts off surplus indices if there are fewer parts than last time.
  indices_.resize(squares * 6);
  mesh_->SetVertices(positions_);
  mesh_->SetNormals(directions_);
  mesh_->SetUv(uv_);
  mesh_->SetUv2(offsets_);
  mesh_->SetColors(colors_);
  mesh_->SetTriangles(indices_);
  mesh_->RecalculateBounds();
  Bounds bounds = mesh_->GetBounds();
  // The recalculated bounds know only the positions, not the offsets. The margin applies on both
  // sides, hence twice.
  bounds.size += Vector3(2 * boundsMargin_);
  mesh_->SetBounds(bounds);
  return mesh_.Get();
}

}  // namespace engine
