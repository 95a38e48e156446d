#pragma once

#include <memory>
#include <string>

#include "client/progression/tours/BTBehavior.h"

struct BuildingData;

// Leads to a building in the home base. Does nothing if `sourceBuilding` is null.
struct BT_FindBuildingTour : BTSelector {
  BT_FindBuildingTour(const std::shared_ptr<BuildingData>& sourceBuilding, const std::string& sourceBuildingConfigId);
};
