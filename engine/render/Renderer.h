#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/core/Math.h"
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace engine {

class Mesh;

// Shows something where its object is: each submesh with the material of its place, and further materials over the
// last submesh.
class Renderer : public Component {
 public:
  enum class Shadows : std::uint8_t { Off, On, TwoSided, Only };
  Shadows castShadows = Shadows::On;
  bool receiveShadows = true;
  bool usesLightProbes = true, usesReflectionProbes = true;  // kept for who asks: there are none

  // The materials that it shares with others.
  const std::vector<Held<Material>>& SharedMaterials() const { return materials_; }
  Material* SharedMaterial() const { return materials_.empty() ? nullptr : materials_.front().Get(); }
  void SetSharedMaterials(std::vector<Held<Material>> materials);
  void SetSharedMaterial(const Ref<Material>& material);  // the first
  // Copies that belong to it alone: made by the first call, they take the place of the shared ones.
  const std::vector<Held<Material>>& OwnMaterials();
  Material* OwnMaterial() { return OwnMaterials().empty() ? nullptr : materials_.front().Get(); }

  // Values that go before those of its materials; or, where a place has some of its own, before those of that one.
  // Null takes them off.
  void SetPropertyBlock(const PropertyBlock* block, int place = kAllPlaces);
  const PropertyBlock* GetPropertyBlock(int place = kAllPlaces) const;  // null when there is none
  static constexpr int kAllPlaces = -1;

  Bounds WorldBounds();
  bool IsVisible() const;  // a camera saw it in the last frame

  // ---- For drawing
  static std::span<Renderer* const> All();  // that are on
  virtual Mesh* DrawnMesh() = 0;            // null: nothing
  const Bounds& BoundsOf(const Mesh& drawnMesh);
  const PropertyBlock* BlockFor(int place) const;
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
  std::vector<bool> isOwn_;                             // of each
  std::vector<std::unique_ptr<PropertyBlock>> blocks_;  // for all, then for each place
  std::size_t place_ = 0;                               // among all
  std::int64_t lastSeen_ = -1;

  Bounds bounds_;
  std::uint32_t meshVersion_ = 0, placementVersion_ = 0;  // that they hold for
};

// Draws the mesh of the MeshFilter beside it.
class MeshRenderer : public Renderer {
 public:
  Mesh* DrawnMesh() override;

 private:
  Ref<struct MeshFilter> filter_;
};

}  // namespace engine
