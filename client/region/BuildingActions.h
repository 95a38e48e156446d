#pragma once

#include <string>

#include "client/rules/data/RegionPos.h"

// Actions about the buildings of the home base, for the stores of all families.

// ---- The player's requests
struct BuildingClicked {
  std::string entityId;
};
struct BuildingPickClicked {  // a tap on the bubble over the building
  std::string entityId;
};
struct ShowBuildingUpgradeUI {
  std::string entityId;
};
struct StartBuildingUpgrade {
  std::string entityId;
  bool buyMissing = false;  // whether to buy missing ingredients with premium currency
};
struct FinalizeBuildingUpgrade {
  std::string entityId;
};
struct AskForHelpBuildingUpgrade {
  std::string entityId;
};
struct MoveBuilding {
  std::string entityId;
  RegionPos pos;
};

// ---- Ghosts, which show where a new or moved building would stand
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

// ---- Events
struct BaseBuildingAction {  // reported by the backend
  std::string actionName;    // name of the push, such as "base-building-finalized"
  std::string entityId;
};
struct BuildingUpgradeFinalized {  // only sent for the tutorial
  std::string buildingClass;
};
struct BuildingFreeTimeActivated {};  // an upgrade can now be completed for free
