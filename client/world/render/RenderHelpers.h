#pragma once

#include <functional>
#include <map>
#include <vector>

#include "engine/render/Renderer.h"

// For effects that change how single objects look, and leave what these share with others alone.
namespace RenderHelpers {

// Values for the shaders of one renderer. Who changes `propertyBlock` pushes it then.
class MaterialProperties {
 public:
  enum EAdditiveMode { OFF = -1, ON = 1, FRESNEL_ON = 2 };

  explicit MaterialProperties(engine::Renderer& renderer);

  engine::PropertyBlock propertyBlock;
  std::vector<engine::Held<engine::Material>> originalMaterials;  // of the renderer, those that passed the test

  void RefreshPropertyBlock();  // others may have given the renderer a block of theirs
  void PushChanges();

 private:
  engine::Ref<engine::Renderer> renderer_;
};

// The active renderers on and below an object, ready for effects: each gets materials of its own, and properties when
// `validation` accepts one of these.
class PropertyCollection {
 public:
  using Validation = std::function<bool(const engine::Material&)>;

  PropertyCollection(engine::SceneObject& object, const Validation& validation);

  std::map<engine::Renderer*, MaterialProperties> m_propertyBlocks;
  std::vector<engine::Held<engine::Material>> m_Materials;             // all that were accepted
  std::vector<engine::Ref<engine::Renderer>> m_shadowCasterRenderers;  // are not seen themselves
  std::vector<engine::Ref<engine::Renderer>> m_shadowDecalRenderers;   // with a shadow that is painted on the ground

 private:
  void Collect(engine::Renderer& renderer, const Validation& validation);
};

}  // namespace RenderHelpers
