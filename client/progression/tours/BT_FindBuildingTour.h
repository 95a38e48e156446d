#pragma once

#include <memory>
#include <string>

#include "client/progression/tours/BTBehavior.h"

struct BuildingData;

// To a building of the town. Without one there is no way.
struct BT_FindBuildingTour : BTSelector {
  BT_FindBuildingTour(const std::shared_ptr<BuildingData>& sourceBuilding, const std::string& sourceBuildingConfigId);
};
