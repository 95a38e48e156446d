#pragma once

#include <string>

#include "client/rules/data/RegionPos.h"

// What happens to the buildings of the home base, for the stores of all families.

// ---- What the player asks for
struct BuildingClicked {
  std::string entityId;
};
struct BuildingPickClicked {  // the bubble over it
  std::string entityId;
};
struct ShowBuildingUpgradeUI {
  std::string entityId;
};
struct StartBuildingUpgrade {
  std::string entityId;
  bool buyMissing = false;  // with premium currency
};
struct FinalizeBuildingUpgrade {
  std::string entityId;
};
struct MoveBuilding {
  std::string entityId;
  RegionPos pos;
};

// ---- What is seen of one. A ghost shows where a building would stand: one that moves, or a new one.
struct SetBuildingGhostState {
  std::string entityId;
  bool isGhosted = false;
};
struct SetBuildingConfigGhostState {
  std::string buildingConfigId;
  RegionPos regionPos;
  bool bGhosted = false;
};
struct SetGhostBuildingPos {
  RegionPos pos;
};
struct SetBuildingSelectState {
  std::string entityId;
  bool isSelected = false;
};
struct TurretHealthChangedState {};

// ---- What has happened
struct BaseBuildingAction {  // the backend has told of it
  std::string actionName;    // the push: "base-building-finalized"
  std::string entityId;
};
struct BuildingUpgradeFinalized {  // during the tutorial
  std::string buildingClass;
};
struct BuildingFreeTimeActivated {};  // the player ended an upgrade without paying
