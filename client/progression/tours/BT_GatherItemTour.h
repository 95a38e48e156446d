#pragma once

#include <string>

#include "client/progression/tours/BT_SourceBuildingTour.h"

// Leads to the building that gathers an item, until the player has collected there.
class BT_GatherItemTour : public BT_SourceBuildingTour {
 public:
  BT_GatherItemTour(const std::string& itemId, const BuildingPtr& sourceBuilding,
                    const std::string& sourceBuildingConfigId);
  bool IsViewingMatchingHarvestUI() const;
  bool IsGatherBuildingBuilt() const { return SourceBuilding != nullptr; }
};
