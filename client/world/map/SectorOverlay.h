#pragma once

#include <memory>
#include <string>

#include "client/rules/world/SectorData.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct SectorOverlayProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::SectorData> sectorData;
  std::string selected;  // who is described in a panel already, by his id
};

// The names of other players' bases, of alliances at home, and how sacred sites are held, in a part of the map.
class SectorOverlay : public ReactiveViewLayer::View<SectorOverlayProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 protected:
  bool ShouldComponentUpdate(const Properties& newProps, const State&) override {
    return newProps.sectorData != props->sectorData || newProps.selected != props->selected;
  }

 private:
  bool HasLocalEntityAt(HexPos hex) const;

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};
