#pragma once

#include <memory>
#include <vector>

#include "engine/render/CullingGroup.h"
#include "engine/render/Renderer.h"

// Scenery that is painted the more simply the further away it is: the parts of one thing that share a material get one
// of their own, whose shader has fewer effects to draw from band to band. They can also become one mesh.
class sceneCustomCulling : public engine::Component {
 public:
  std::vector<float> distanceBands{50, 150, 400};
  bool isGlobal = false;  // it is always painted in full
  bool m_EnableCombining = false;

  void InitGroup();  // anew, from what is there now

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
  using Material = engine::Held<engine::Material>;
  struct MeshRendererProxy {
    engine::Ref<engine::SceneObject> root;
    Material source, material;  // in place of that one
    std::vector<engine::Ref<engine::MeshRenderer>> renderers;
    engine::Ref<engine::SceneObject> combined;  // null: they are drawn themselves

    void Replace(const Material& from, const Material& to) const;
    void Combine();
    engine::Bounds GetBounds() const;
    void SwitchMaterialLOD(int lod);
  };

  void CollectProxies();
  void Restore();
  void OnChanged(const engine::CullingGroup::Change& change);

  engine::CullingGroup group;
  std::vector<MeshRendererProxy> m_proxies;  // one for each sphere
};
