#pragma once

#include <string>

#include "client/progression/tours/BT_SourceBuildingTour.h"

// Leads to the button that crafts an item, after any upgrades that the building still needs for it.
struct BT_CraftItemTour : BT_SourceBuildingTour {
  BT_CraftItemTour(const std::string& itemId, const BuildingPtr& sourceBuilding,
                   const std::string& sourceBuildingConfigId);
  bool IsViewingMatchingCraftUI() const;
  bool IsCraftBuildingBuilt() const { return SourceBuilding != nullptr; }
};
