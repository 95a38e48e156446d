#pragma once

#include <vector>

#include "client/world/render/scenery/CombinedMeshRenderer.h"
#include "engine/render/CullingGroup.h"
#include "engine/render/Renderer.h"

// The renderers of an object that share a material.
struct MeshRendererProxy {
  using Material = engine::Held<engine::Material>;

  engine::Ref<engine::SceneObject> root;
  Material source;    // the original
  Material material;  // the copy that replaces it
  std::vector<engine::Ref<engine::MeshRenderer>> renderers;
  CombinedMeshRenderer m_CombinedRenderer;

  void Replace(const Material& from, const Material& to) const;
  engine::Bounds GetBounds() const;
  void SwitchMaterialLOD(int lod);
};

// Stand-in for culling volumes by layer: it does not cull anything yet.
struct SceneCullingManager {
  static constexpr int k_MaxLayerCount = 32;
  static SceneCullingManager instance;

  void Register(const engine::Bounds& /*volume*/, int /*layer*/) {}
  void Unregister(const engine::Bounds& /*volume*/, int /*layer*/) {}
};
inline SceneCullingManager SceneCullingManager::instance;

// Gives scenery simpler shaders the further away it is. The parts of an object that share a material get a copy of it,
// whose shader has fewer effects in each further distance band. They can also be combined into one mesh.
class sceneCustomCulling : public engine::Component {
 public:
  std::vector<float> distanceBands{50, 150, 400};
  bool isGlobal = false;  // always uses the full shader
  bool m_EnableCombining = false;

  void InitGroup();  // collects the current renderers again

  static void describe(auto& type) {
    using Self = sceneCustomCulling;
    Fields<&Self::distanceBands, &Self::isGlobal, &Self::m_EnableCombining>(type);
  }

 protected:
  void OnEnable() override { group.enabled = true; }
  void OnStart() override { InitGroup(); }
  void OnLateUpdate() override;
  void OnDisable() override { group.enabled = false; }
  void OnDestroy() override { Restore(); }

 private:
  void CollectProxies();
  void Restore();
  void OnChanged(const engine::CullingGroup::Change& change);

  engine::CullingGroup group;
  std::vector<MeshRendererProxy> m_proxies;  // one for each sphere of `group`
};
