#pragma once

#include <memory>
#include <optional>

#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct StrategySacredSiteProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entityData;
};

// Whose a sacred site is, over it on the map from afar: a badge, and the short name of the alliance if it has one. The
// tree needs "continentContext", "worldCamera" and "uiCamera".
class StrategySacredSitePipOverlay : public ReactiveViewLayer::View<StrategySacredSiteProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { Tick(); }

 private:
  void Tick();

  std::optional<UIPositionHelper> uiHelper;
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> uiCamera{this, "uiCamera"};
};
