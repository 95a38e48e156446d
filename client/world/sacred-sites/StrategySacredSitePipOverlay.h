#pragma once

#include <memory>
#include <optional>

#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct StrategySacredSiteProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entityData;
};

// The owner of a sacred site on the strategy map: a badge, and the alliance's tag if it has one. Requires
// "continentContext", "worldCamera" and "uiCamera" in the view context.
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
