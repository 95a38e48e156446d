#pragma once

#include <functional>
#include <map>
#include <vector>

#include "engine/render/Renderer.h"

// For effects that change the look of individual objects without affecting others that share their materials.
namespace RenderHelpers {

// Shader properties of one renderer. Call PushChanges after changing `propertyBlock`.
class MaterialProperties {
 public:
  enum EAdditiveMode { OFF = -1, ON = 1, FRESNEL_ON = 2 };

  explicit MaterialProperties(engine::Renderer& renderer);

  engine::PropertyBlock propertyBlock;
  std::vector<engine::Held<engine::Material>> originalMaterials;  // the renderer's materials that passed the validation

  // Reads the renderer's property block, which other code may have replaced. If the renderer has none, `forceCreate`
  // gives it `propertyBlock`.
  void RefreshPropertyBlock(bool forceCreate = true);
  void PushChanges();

 private:
  engine::Ref<engine::Renderer> renderer_;
};

// Prepares the active renderers of an object and its children for effects: each gets its own copy of its materials.
// Renderers with a material that `validation` accepts also get an entry in `m_propertyBlocks`.
class PropertyCollection {
 public:
  using Validation = std::function<bool(const engine::Material&)>;

  PropertyCollection(engine::SceneObject& object, const Validation& validation);

  std::map<engine::Renderer*, MaterialProperties> m_propertyBlocks;
  std::vector<engine::Held<engine::Material>> m_Materials;             // all materials that `validation` accepted
  std::vector<engine::Ref<engine::Renderer>> m_shadowCasterRenderers;  // invisible objects that cast shadows
  // Renderers of shadows that are painted on the ground.
  std::vector<engine::Ref<engine::Renderer>> m_shadowDecalRenderers;

 private:
  void Collect(engine::Renderer& renderer, const Validation& validation);
};

}  // namespace RenderHelpers
