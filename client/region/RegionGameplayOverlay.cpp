#include "client/region/RegionGameplayOverlay.h"

#include "client/region/BuildingPlacementButtons.h"
#include "client/region/overlay/BuildingOverlay.h"

ReactiveViewLayer::ElementPtr RegionGameplayOverlay::Render() {
  auto root = GetComponentRoot();
  auto buildings = root->Add(Group("Buildings"));
  if (!town->ghostedBuildingConfigId.empty()) {
    buildings->Add(Element<BuildingPlacementButtons>("GhostUI", "UI/SharedComponents/BuildingPlacementButtons",
                                                     {.buildingConfigId = town->ghostedBuildingConfigId}));
  }
  if (!menu->IsFlagSet(HUDVisibilityFlags::BuildingImageUI)) return root;
  for (const auto& building : town->buildings) {
    buildings->Add(
        Element<BuildingOverlay>(building->entityId, {.buildingData = building, .revision = town.Revision()}));
  }
  return root;
}
