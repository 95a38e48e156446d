/*
 * Computes what a harvester holds and how much of it a collection can take. The yield grows with
 * the seconds since the last harvest, starts from the uncollected remainder and is capped by the
 * buffed capacity. A collection then takes whole units up to the free storage and returns the
 * rest, which the caller passes in as `uncollected` next time.
 */
#include "client/rules/region/HarvestRules.h"

#include <algorithm>
#include <cmath>

#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/goods/BuffRules.h"
#include "client/rules/goods/StorageRules.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"

const HarvesterConfig* HarvestRules::ConfigOf(const BuildingConfig& building) {
  // A building at level 0 has no harvester row yet, so it yields nothing.
  if (building.Level <= 0 || building.BuildingClass != BuildingConfig::HARVESTER) return nullptr;
  // The cache is keyed by faction first, then by type and level; a miss in either gives null.
  const auto* ofFaction = engine::FindByKey(RulesFacade::Instance().rulesIndexer->harvesterCache, building.Faction);
  return ofFaction ? engine::FindByKey(*ofFaction, {building.BuildingType, building.Level}) : nullptr;
}

std::int32_t HarvestRules::MaxYield(const BuildingConfig& building, const HarvesterConfig& config,
                                    const PlayerFacts& player, std::int64_t now) {
  return BuffRules::GetBuffedAmount(player, "buildingStat", "capacity", "buildingType", building.BuildingType,
                                    config.GetMaxYield(), now);
}

float HarvestRules::Yield(const BuildingConfig& building, const HarvesterConfig& config, float uncollected,
                          std::int64_t lastHarvestTime, const PlayerFacts& player, std::int64_t now) {
  // Only whole seconds count: 2999 milliseconds give 2.
  const std::int64_t seconds = (now - lastHarvestTime) / 1000;
  const float yield = config.GetRate() * static_cast<float>(seconds) + uncollected;
  // The cap covers the remainder and the new yield together.
  return std::min(yield, static_cast<float>(MaxYield(building, config, player, now)));
}

HarvestRules::Harvest HarvestRules::CalculateHarvest(const BuildingConfig& building, const HarvesterConfig& config,
                                                     float uncollected, std::int64_t lastHarvestTime,
                                                     const PlayerFacts& player, std::int64_t now) {
  const Item* item = WorldRulesFacade::Instance().GetItemConfig(config.Item);
  const float yield = Yield(building, config, uncollected, lastHarvestTime, player, now);
  const auto room = static_cast<float>(StorageRules::RoomFor(item, player, now));
  // With a yield of 120.75 and room for 100, 100 are taken and 20.75 stay. With room for 500, 120
  // are taken and 0.75 stays.
  const auto amount = engine::Saturate<std::int32_t>(std::floor(std::min(yield, room)));
  return {amount, yield - static_cast<float>(amount)};
}
