#pragma once

#include <memory>

#include "client/region/data/BuildingData.h"
#include "client/ui/view/ViewComponent.h"

struct UpgradeBarProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<BuildingData> buildingData;
};

// In the header of a building's window: upgrades the building, or shows how long that still takes and hurries it.
class UpgradeBarViewComponent : public ReactiveViewLayer::View<UpgradeBarProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
};
