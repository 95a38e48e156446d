/*
 * Keeps the list of enabled renderers and, for each of them, the materials, the property blocks
 * and a cached box around its mesh in the world. Enabling appends a renderer to the list and
 * disabling takes it out, which relies on each one knowing its own index. Materials count as
 * shared until OwnMaterials replaces them with copies.
 */
#include "engine/render/Renderer.h"

#include "engine/core/NeverDestroyed.h"
#include "engine/core/Time.h"
#include "engine/render/MeshFilter.h"
#include "engine/scene/SceneObject.h"

namespace engine {

REGISTER_CLASS(Renderer, Component);
REGISTER_CLASS(MeshRenderer, Renderer);
REGISTER_CLASS(MeshFilter, Component);

static std::vector<Renderer*>& TheRenderers() {
  static NeverDestroyed<std::vector<Renderer*>> renderers;
  return *renderers;
}

std::span<Renderer* const> Renderer::All() { return TheRenderers(); }

void Renderer::OnEnable() {
  listIndex_ = TheRenderers().size();
  TheRenderers().push_back(this);
}

// Removes in constant time: the last renderer takes this one's place. From [A, B, C], disabling A
// leaves [C, B]. The index must be passed on before the swap, because afterwards back() is this
// renderer.
void Renderer::OnDisable() {
  TheRenderers().back()->listIndex_ = listIndex_;
  std::swap(TheRenderers()[listIndex_], TheRenderers().back());
  TheRenderers().pop_back();
}

// ---- Materials

void Renderer::SetSharedMaterials(std::vector<Held<Material>> materials) {
  materials_ = std::move(materials);
  // One flag per material: OwnMaterials uses the same index for both vectors, so their sizes must
  // match.
  isOwn_.assign(materials_.size(), false);
}

void Renderer::SetSharedMaterial(const Ref<Material>& material) {
  if (materials_.empty()) return SetSharedMaterials({material});
  materials_.front() = material;
  isOwn_.front() = false;
}

const std::vector<Held<Material>>& Renderer::OwnMaterials() {
  for (std::size_t i = 0; i < materials_.size(); ++i) {
    // Empty slots stay null and unmarked, so a material set there later is still copied.
    if (isOwn_[i] || !materials_[i]) continue;
    materials_[i] = MakeAsset<Material>(*materials_[i]);
    isOwn_[i] = true;
  }
  return materials_;
}

void Renderer::SetPropertyBlock(const PropertyBlock* block, int materialIndex) {
  // kAllMaterials is -1 and maps to slot 0; material 2 maps to slot 3.
  const auto index = static_cast<std::size_t>(materialIndex + 1);
  if (blocks_.size() <= index) {
    // Without a slot there is nothing to remove, so the vector need not grow.
    if (!block) return;
    blocks_.resize(index + 1);
  }
  if (!block) {
    blocks_[index] = nullptr;
    return;
  }
  if (blocks_[index]) {
    *blocks_[index] = *block;
  } else {
    blocks_[index] = std::make_unique<PropertyBlock>(*block);
  }
}

const PropertyBlock* Renderer::GetPropertyBlock(int materialIndex) const {
  const auto index = static_cast<std::size_t>(materialIndex + 1);
  return index < blocks_.size() ? blocks_[index].get() : nullptr;
}

const PropertyBlock* Renderer::BlockFor(int materialIndex) const {
  const PropertyBlock* block = GetPropertyBlock(materialIndex);
  return block ? block : GetPropertyBlock();
}

// ---- Bounds and visibility

Bounds Renderer::WorldBounds() {
  const Mesh* mesh = DrawnMesh();
  return mesh ? BoundsOf(*mesh) : Bounds{Owner().Position(), Vector3(0)};
}

const Bounds& Renderer::BoundsOf(const Mesh& drawnMesh) {
  const std::uint32_t placement = Owner().PlacementVersion();
  // Either change makes the box stale: a new version of the mesh or a new placement of the object.
  if (meshVersion_ != drawnMesh.Version() || placementVersion_ != placement) {
    bounds_ = drawnMesh.GetBounds().Transformed(Owner().LocalToWorld());
    meshVersion_ = drawnMesh.Version();
    placementVersion_ = placement;
  }
  return bounds_;
}

// Seen in frame 7, it is visible in frames 7 and 8. The first test is for renderers never seen:
// their -1 would otherwise pass in frame 0.
bool Renderer::IsVisible() const { return lastSeen_ >= 0 && lastSeen_ + 1 >= time::FrameNumber(); }
void Renderer::MarkSeen() { lastSeen_ = time::FrameNumber(); }

Mesh* MeshRenderer::DrawnMesh() {
  // Searches again while there is no filter, so one that is added later is found.
  if (!filter_) filter_ = Owner().Get<MeshFilter>();
  return filter_ ? filter_->mesh.Get() : nullptr;
}

}  // namespace engine
