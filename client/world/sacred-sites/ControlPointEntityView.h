#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/progression/tutorial/store/NUEStore.h"
#include "client/world/sacred-sites/SacredSiteEntityView.h"
#include "client/world/sacred-sites/SacredSiteProjectileManager.h"
#include "client/world/sacred-sites/vfx_ss_buffController.h"
#include "engine/render/Renderer.h"

// A control point of a sacred site: fog while it is closed, nothing while nobody owns it, otherwise the camp of its
// alliance. Once the camp is built, it helps the site if the same alliance holds both; otherwise it fires at the site.
class ControlPointEntityView : public ReactiveViewLayer::View<SiteViewProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUpdate(const SiteViewProperties& newProps) override;
  void ComponentDidUpdate() override { UpdateFromProps(); }
  void ComponentWillUnmount() override { DespawnVFX(); }
  void SpawnFX(bool isAttacking);  // shows that the camp has turned against its site, or has begun to help it

 private:
  using Renderers = std::vector<engine::Ref<engine::Renderer>>;
  enum class Role { None, Helps, Fires };

  engine::Vector3 WorldPosition() const;
  engine::Quaternion GetWeaponRotation() const;                    // faces the site
  std::shared_ptr<WorldShared::EntityData> GetSacredSite() const;  // or null
  Role GetRole() const;

  void OnWarcampChanged(engine::SceneObject* camp);
  void UpdateFromProps();
  void UpdateTotem();
  void DespawnVFX();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Child<engine::SceneObject> levelGO{this, "LevelIndicator"};
  ReactiveViewLayer::Child<engine::SceneObject> warcampGO{this, "WarCamp", &ControlPointEntityView::OnWarcampChanged};
  ReactiveViewLayer::FromStore<NUEStore> tutorial{this};  // updates the view when the tutorial hides control points
  Renderers baseRenderers, scaffoldRenderers, buffRenderers, debuffRenderers;
  engine::Ref<vfx_ss_buffController> buffController;
  engine::Ref<SacredSiteProjectileManager> projectileManager;
  std::string vfxPrefab;  // name of the effect that was shown last; empty: none
};
