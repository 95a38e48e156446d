#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/core/Math.h"
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace engine {

class Mesh;

// Draws a mesh where its object is, each submesh with the material of the same index. Further materials are drawn over
// the last submesh.
class Renderer : public Component {
 public:
  enum class Shadows : std::uint8_t { Off, On, TwoSided, Only };
  Shadows castShadows = Shadows::On;
  bool receiveShadows = true;
  bool usesLightProbes = true, usesReflectionProbes = true;  // have no effect: there are no probes

  // Returns the materials that it draws with. Other renderers may use the same ones.
  const std::vector<Held<Material>>& SharedMaterials() const { return materials_; }
  Material* SharedMaterial() const { return materials_.empty() ? nullptr : materials_.front().Get(); }
  void SetSharedMaterials(std::vector<Held<Material>> materials);
  void SetSharedMaterial(const Ref<Material>& material);  // replaces the first one
  // Returns materials that belong to this renderer alone. The first call replaces the shared materials with copies.
  const std::vector<Held<Material>>& OwnMaterials();
  Material* OwnMaterial() { return OwnMaterials().empty() ? nullptr : materials_.front().Get(); }

  // Sets values that override the materials' own; null removes them. A material with its own block ignores the block
  // for all materials.
  void SetPropertyBlock(const PropertyBlock* block, int materialIndex = kAllMaterials);
  const PropertyBlock* GetPropertyBlock(int materialIndex = kAllMaterials) const;  // null if there is none
  static constexpr int kAllMaterials = -1;

  Bounds WorldBounds();
  bool IsVisible() const;  // whether a camera saw it in this frame or the last

  // ---- For drawing
  static std::span<Renderer* const> All();  // the enabled renderers
  virtual Mesh* DrawnMesh() = 0;            // null if there is nothing to draw
  const Bounds& BoundsOf(const Mesh& drawnMesh);
  const PropertyBlock* BlockFor(int materialIndex) const;
  void MarkSeen();

  static void describe(auto& type) {
    type.prop("materials", &Renderer::SharedMaterials, &Renderer::SetSharedMaterials).main();
    Fields<&Renderer::castShadows, &Renderer::receiveShadows>(type);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  std::vector<Held<Material>> materials_;
  std::vector<bool> isOwn_;                             // per material
  std::vector<std::unique_ptr<PropertyBlock>> blocks_;  // for all materials, then one per material
  std::size_t listIndex_ = 0;                           // index in All()
  std::int64_t lastSeen_ = -1;

  Bounds bounds_;
  std::uint32_t meshVersion_ = 0, placementVersion_ = 0;  // for which bounds_ is valid
};

// Draws the mesh of the MeshFilter on the same object.
class MeshRenderer : public Renderer {
 public:
  Mesh* DrawnMesh() override;

 private:
  Ref<struct MeshFilter> filter_;
};

}  // namespace engine
