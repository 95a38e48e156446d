#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/rules/world/SectorData.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct SectorOverlayProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::SectorData> sectorData;
  std::string selected;         // id of the entity that a panel already describes
  std::int64_t allianceId = 0;  // the player's alliance, whose members' names have their own color
};

// Overlays for a sector of the map: the names of other players' bases and of alliance homes, and the state of sacred
// sites.
class SectorOverlay : public ReactiveViewLayer::View<SectorOverlayProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 protected:
  bool ShouldComponentUpdate(const Properties& newProps, const State&) override {
    return newProps.sectorData != props->sectorData || newProps.selected != props->selected ||
           newProps.allianceId != props->allianceId;
  }

 private:
  bool HasLocalEntityAt(HexPos hex) const;

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};
