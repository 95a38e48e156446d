#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/rules/economy/CraftData.h"
#include "client/region/data/RegionHarvestData.h"
#include "client/rules/data/RegionPos.h"

class RulesFacade;
struct BuildingConfig;

// A building of the player's. Pushes and the player's commands change it in place; everybody else only reads it. Times
// are in milliseconds.
struct BuildingData {
  std::string entityId;
  std::string buildingConfigId;                     // the row of its present level, whose number it ends in
  std::int32_t level = 0;                           // 0: not built yet
  RegionPos pos;                                    // (0, 0): the region's own place for it
  std::optional<std::vector<CraftData>> craftList;  // of those that craft
  std::optional<RegionHarvestData> harvestData;     // of harvesters
  std::int64_t ts = 0;                              // when its upgrade ends without help; 0: none runs
  std::int32_t timerHelps = 0;                      // by the alliance, for this upgrade
  bool helpRequested = false;
  std::int32_t builderIndex = -1;  // who upgrades it; -1: nobody

  BuildingData() = default;
  // At the level that the row's id ends in. Throws where it ends in none.
  BuildingData(std::string entityId, std::string buildingConfigId, RegionPos pos);
  void Init();  // begins what a new building of its class keeps

  const BuildingConfig* Config() const;  // its row; null while it has none

  bool IsUpgrading() const { return ts > 0; }
  std::int64_t UpgradeDuration() const;              // to the next level, with the player's buffs; -1 without a row
  std::int64_t GetUpgradeCompleteTimestamp() const;  // with the alliance's help
  std::int64_t CurrentUpgradeDuration(std::int64_t now) const;  // what is left; below 0 when it is overdue
  void ReduceRemainingDuration(std::int64_t duration) { ts -= duration; }

  bool StartUpgrade(std::int64_t now, std::int32_t slot);      // false: one runs already, or it would take no time
  void FinalizeUpgrade();                                      // at once, whatever is left
  void SetLevel(std::int32_t newLevel, std::string configId);  // whatever it was, without an upgrade

  static void describe(auto& type) {
    Fields<&BuildingData::entityId, &BuildingData::buildingConfigId, &BuildingData::level, &BuildingData::pos,
           &BuildingData::craftList, &BuildingData::harvestData, &BuildingData::ts, &BuildingData::timerHelps,
           &BuildingData::helpRequested, &BuildingData::builderIndex>(type);
  }

 private:
  void SetIdle();

  // The row that was found last: screens ask for those of all buildings again and again.
  mutable const RulesFacade* rules_ = nullptr;
  mutable const BuildingConfig* config_ = nullptr;
};
