#pragma once

#include <memory>
#include <string>

#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/sacred-sites/SacredSiteControllerGame.h"

struct SiteViewProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entity;
};

// A sacred site on the map: its model, which shows its owner and whether it is contested, and the camp of its
// defenders.
class SacredSiteEntityView : public ReactiveViewLayer::View<SiteViewProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentWillUpdate(const SiteViewProperties& newProps) override;
  void ComponentDidMount() override { UpdateFromProps(); }
  void ComponentDidUpdate() override { UpdateFromProps(); }

 private:
  void OnModel(engine::SceneObject* model);
  std::string GetCenterCampPrefab() const;  // empty if no known army defends the site
  void UpdateFromProps();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Child<engine::SceneObject> siteModel{this, "SacredSiteModel", &SacredSiteEntityView::OnModel};
  ReactiveViewLayer::Child<engine::SceneObject> centerCamp{this, "CenterCamp"};
  engine::Ref<SacredSiteControllerGame> ssVisualController;
};
