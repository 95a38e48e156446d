#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/economy/CraftData.h"
#include "client/region/data/RegionHarvestData.h"
#include "client/rules/data/RegionPos.h"

// A building of the player's. Pushes and the player's commands change it in place; everybody else only reads it.
struct BuildingData {
  std::string entityId;
  std::string buildingConfigId;                     // the row of its present level, whose number it ends in
  std::int32_t level = 0;                           // 0: not built yet
  RegionPos pos;                                    // (0, 0): the region's own place for it
  std::optional<std::vector<CraftData>> craftList;  // of those that craft
  std::optional<RegionHarvestData> harvestData;     // of harvesters
  std::int64_t ts = 0;                              // when its upgrade ends without help, in milliseconds; 0: none runs
  std::int32_t timerHelps = 0;                      // by the alliance, for this upgrade
  bool helpRequested = false;
  std::int32_t builderIndex = -1;  // who upgrades it; -1: nobody

  bool IsUpgrading() const { return ts > 0; }

  static void describe(auto& type) {
    type.field("entityId", &BuildingData::entityId);
    type.field("buildingConfigId", &BuildingData::buildingConfigId);
    type.field("level", &BuildingData::level);
    type.field("pos", &BuildingData::pos);
    type.field("craftList", &BuildingData::craftList);
    type.field("harvestData", &BuildingData::harvestData);
    type.field("ts", &BuildingData::ts);
    type.field("timerHelps", &BuildingData::timerHelps);
    type.field("helpRequested", &BuildingData::helpRequested);
    type.field("builderIndex", &BuildingData::builderIndex);
  }
};
