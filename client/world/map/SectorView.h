#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/rules/world/SectorData.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct SectorViewProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::SectorData> sectorData;
  bool isHomeHidden = false;                  // the player's own base
  std::vector<std::string> hiddenCommanders;  // whose camps are not there either
};

// What stands in a sector of the continent. It is rendered anew only where there is a new record of the sector, or where
// the tutorial hides somebody else.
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
