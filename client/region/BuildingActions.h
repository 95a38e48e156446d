#pragma once

#include <string>

// What happens to the buildings of the home base, for the stores of all families.

struct BaseBuildingAction {  // the backend has told of it
  std::string actionName;    // the push: "base-building-finalized"
  std::string entityId;
};
struct BuildingUpgradeFinalized {  // during the tutorial
  std::string buildingClass;
};
