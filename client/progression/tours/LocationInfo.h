#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Value.h"

// A place in the game that the player can be led to.
struct LocationInfo {
  enum class ItemType {
    BuildingConfig,
    RegionEntity,
    WorldFind,
    WorldPos,
    AvEPos,
    SacredSite,
    CommanderConfig,
    UnitConfig,
    Item
  };
  enum class Location {
    Unknown,
    Anywhere,
    ArmyLoadoutUI,
    BuildUI,
    HUDButton,
    BuildOptionUI,
    CraftUI,
    CraftUpgradeUI,
    CraftOptionUI,
    OrderBoardUI,
    TechTreeUI,
    TechTreeNode,
    CommanderInfoUI,
    CommanderUnlockUI,
    BuildingInstance,
    World,
    WorldPosition,
    WorldEntityInstance,
    Region,
    RegionPosition,
    RegionEntityInstance,
    HuntingArea
  };

  std::string item;  // id of what the player wants there
  ItemType itemType = ItemType::BuildingConfig;
  Location location = Location::Unknown;
  // The target itself, such as a std::shared_ptr<BuildingData> or a HexPos, or a WorldManager::Command that finds it.
  engine::Value instance;
  std::string instanceId;
  std::int64_t uid = 0;  // the player at that location
};
