#include "client/world/render/RenderHelpers.h"

#include "engine/scene/SceneObject.h"

namespace RenderHelpers {

using engine::Renderer;

MaterialProperties::MaterialProperties(Renderer& renderer) : renderer_(&renderer) { RefreshPropertyBlock(); }

void MaterialProperties::RefreshPropertyBlock() {
  const engine::PropertyBlock* current = renderer_ ? renderer_->GetPropertyBlock() : nullptr;
  if (current) propertyBlock = *current;
}

void MaterialProperties::PushChanges() {
  if (renderer_) renderer_->SetPropertyBlock(&propertyBlock);
}

PropertyCollection::PropertyCollection(engine::SceneObject& object, const Validation& validation) {
  std::vector<Renderer*> renderers;
  object.GetAllInChildren(renderers);
  for (Renderer* renderer : renderers) {
    engine::SceneObject& owner = renderer->Owner();
    if (glm::any(glm::lessThan(owner.LocalScale(), engine::Vector3(0)))) {  // effects cannot bear mirrored ones
      owner.SetLocalScale(glm::abs(owner.LocalScale()));
    }
    if (renderer->castShadows == Renderer::Shadows::Only) {
      renderer->usesLightProbes = renderer->usesReflectionProbes = false;
      m_shadowCasterRenderers.emplace_back(renderer);
    } else {
      Collect(*renderer, validation);
    }
  }
}

void PropertyCollection::Collect(Renderer& renderer, const Validation& validation) {
  for (const auto& material : renderer.OwnMaterials()) {
    if (!material) continue;
    const engine::Shader* shader = material->GetShader();
    if (validation(*material)) {
      m_propertyBlocks.try_emplace(&renderer, renderer).first->second.originalMaterials.push_back(material);
      m_Materials.push_back(material);
    } else if (shader && shader->Name().starts_with("Quillwave/ShadowDecal")) {
      m_shadowDecalRenderers.emplace_back(&renderer);
    }
  }
}

}  // namespace RenderHelpers
