#pragma once

#include <string>

#include "client/progression/tours/BT_MakerTour.h"

// To the button that makes an item, over the upgrades that its building still needs for that.
struct BT_CraftItemTour : BT_MakerTour {
  BT_CraftItemTour(const std::string& itemId, const BuildingPtr& sourceBuilding,
                   const std::string& sourceBuildingConfigId);
  bool IsViewingMatchingCraftUI() const;
};
