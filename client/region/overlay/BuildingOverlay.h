#pragma once

#include <cstdint>
#include <memory>

#include "client/region/data/BuildingData.h"
#include "client/region/GuitarPickState.h"
#include "client/ui/view/ViewComponent.h"

struct BuildingOverlayProps : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<BuildingData> buildingData;
  std::uint32_t revision = 0;  // of the store's record, as the building changes in place
};

// What stands over a building: the time that its upgrade takes, and a bubble that tells what it wants of the player.
struct BuildingOverlay : ReactiveViewLayer::View<BuildingOverlayProps> {
  explicit BuildingOverlay(const BuildingOverlayProps& props);
  ReactiveViewLayer::ElementPtr Render() override;
};
