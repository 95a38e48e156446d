#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/region/data/RegionHarvestData.h"
#include "client/rules/data/RegionPos.h"
#include "client/rules/economy/CraftData.h"

class RulesFacade;
struct BuildingConfig;

// One of the player's buildings. Pushes and the player's commands change it in place; everybody else only reads it.
// Times are in milliseconds.
struct BuildingData {
  std::string entityId;
  std::string buildingConfigId;                     // row of the current level; ends in the level, as in "hall_02"
  std::int32_t level = 0;                           // 0: not built yet
  RegionPos pos;                                    // (0, 0): at its fixed position, outside the grid
  std::optional<std::vector<CraftData>> craftList;  // only in crafting buildings
  std::optional<RegionHarvestData> harvestData;     // only in harvesters
  std::int64_t ts = 0;                              // end of the upgrade, not counting help; 0: not upgrading
  std::int32_t timerHelps = 0;                      // number of helps from the alliance for this upgrade
  bool helpRequested = false;
  std::int32_t builderIndex = -1;  // the builder that upgrades it; -1: none, or not recorded

  BuildingData() = default;
  // Takes the level from the end of the row's id. Throws if there is none.
  BuildingData(std::string entityId, std::string buildingConfigId, RegionPos pos);
  void Init();  // creates the crafting or harvest data that its class needs

  const BuildingConfig* Config() const;  // its row in the rules; null if there is none

  bool IsUpgrading() const { return ts > 0; }
  std::int64_t UpgradeDuration() const;              // with the player's buffs; -1 if the building has no row
  std::int64_t GetUpgradeCompleteTimestamp() const;  // includes the alliance's help
  std::int64_t CurrentUpgradeDuration(std::int64_t now) const;  // time left; negative if overdue
  void ReduceRemainingDuration(std::int64_t duration) { ts -= duration; }

  bool StartUpgrade(std::int64_t now, std::int32_t slot);      // false: already upgrading, or the upgrade takes no time
  void FinalizeUpgrade();                                      // completes the upgrade, whatever time is left
  void SetLevel(std::int32_t newLevel, std::string configId);  // sets any level, without an upgrade

  static void describe(auto& type) {
    Fields<&BuildingData::entityId, &BuildingData::buildingConfigId, &BuildingData::level, &BuildingData::pos,
           &BuildingData::craftList, &BuildingData::harvestData, &BuildingData::ts, &BuildingData::timerHelps,
           &BuildingData::helpRequested, &BuildingData::builderIndex>(type);
  }

 private:
  void SetIdle();

  // The last row found, cached because screens repeatedly look up all buildings' rows.
  mutable const RulesFacade* rules_ = nullptr;
  mutable const BuildingConfig* config_ = nullptr;
};

using BuildingPtr = std::shared_ptr<BuildingData>;
