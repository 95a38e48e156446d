/*
 * Gives renderers materials and shader properties that effects can change without touching other
 * objects. The constructor of PropertyCollection walks an object's renderers, sets shadow-only
 * ones aside and passes the rest to Collect, which sorts their materials by the validation. The
 * first accepted material of a renderer creates its MaterialProperties, which starts from the
 * renderer's current property block; later edits reach the renderer through PushChanges. A
 * separate component, opened from a developer menu, logs scene loads.
 */
#include "client/world/render/RenderHelpers.h"

#include "client/devtools/OpenOrClose.h"
#include "engine/gui/DevMenu.h"
#include "engine/scene/SceneObject.h"

namespace RenderHelpers {

using engine::Renderer;

MaterialProperties::MaterialProperties(Renderer& renderer) : renderer_(&renderer) {
  RefreshPropertyBlock(/*forceCreate=*/false);
}

void MaterialProperties::RefreshPropertyBlock(bool forceCreate) {
  if (!renderer_) return;
  // The renderer's block wins: edits to `propertyBlock` that were not pushed yet are overwritten
  // here.
  if (const engine::PropertyBlock* current = renderer_->GetPropertyBlock()) {
    propertyBlock = *current;
  } else if (forceCreate) {
    PushChanges();
  }
}

void MaterialProperties::PushChanges() {
  if (renderer_) renderer_->SetPropertyBlock(&propertyBlock);
}

PropertyCollection::PropertyCollection(engine::SceneObject& object, const Validation& validation) {
  std::vector<Renderer*> renderers;
  object.GetAllInChildren(renderers);
  for (Renderer* renderer : renderers) {
    engine::SceneObject& owner = renderer->Owner();
    if (glm::any(glm::lessThan(owner.LocalScale(), engine::Vector3(0)))) {  // effects don't support mirrored objects
      owner.SetLocalScale(glm::abs(owner.LocalScale()));
    }
    if (renderer->castShadows == Renderer::Shadows::Only) {
      renderer->usesLightProbes = renderer->usesReflectionProbes = false;
      // Collect is skipped, so these renderers keep their shared materials and are never
      // validated.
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
      // For a renderer's second accepted material the entry already exists, so the property block
      // is read once and the materials add up in the order of the slots.
      m_propertyBlocks.try_emplace(&renderer, renderer).first->second.originalMaterials.push_back(material);
      m_Materials.push_back(material);
    } else if (shader && shader->Name().starts_with("Quillwave/ShadowDecal")) {
      // Only materials that the validation rejected get here. A renderer with two of them is
      // listed twice.
      m_shadowDecalRenderers.emplace_back(&renderer);
    }
  }
}

// Logs its own life cycle, and each scene that is loaded.
struct SceneChangeHelper : engine::Component {
  void OnCreate() override { engine::log::Info("SceneChangeHelper.Awake"); }
  void OnStart() override { engine::log::Info("SceneChangeHelper.Start"); }
  void OnEnable() override {
    engine::log::Info("SceneChangeHelper.OnEnable");
    engine::World::Instance().onSceneLoaded += {this, &SceneChangeHelper::OnSceneLoaded};
  }
  void OnDisable() override {
    engine::log::Info("SceneChangeHelper.OnDisable");
    // Must name the same object and method as the subscription in OnEnable, so that enabling the
    // component again does not log each scene twice.
    engine::World::Instance().onSceneLoaded -= {this, &SceneChangeHelper::OnSceneLoaded};
  }
  void OnSceneLoaded(engine::Scene& scene, engine::World::Mode mode) {
    engine::log::Info("SceneChangeHelper.OnSceneLoaded: {}, mode: {}", scene.Name(), engine::EnumName(mode));
    engine::log::Info("{}", engine::EnumName(mode));
  }
};

}  // namespace RenderHelpers

REGISTER_CLASS(RenderHelpers::SceneChangeHelper, engine::Component);
static const engine::DevMenu sceneChanges("Log/Scenes that are loaded", OpenOrClose<RenderHelpers::SceneChangeHelper>);
