#pragma once

#include <memory>

#include "client/rules/world/SectorData.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct SectorViewProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::SectorData> sectorData;
};

// What stands in a sector of the continent. It is rendered anew only where there is a new record of the sector.
class SectorView : public ReactiveViewLayer::View<SectorViewProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidUpdate() override;
  bool ShouldComponentUpdate(const SectorViewProperties& newProps, const State& newState) override;

 private:
  void AddEntities(ReactiveViewLayer::ViewElement& group) const;
  void AddObjects(ReactiveViewLayer::ViewElement& group) const;
  void AddToppers(ReactiveViewLayer::ViewElement& group) const;

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};
