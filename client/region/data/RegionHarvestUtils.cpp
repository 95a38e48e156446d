/*
 * Works out how much a harvester has grown, how much of it a harvest would take, and when the next
 * one is due. The formulas sit in HarvestRules; the code here gathers the building's row, its
 * level's config, its harvestData and the player's facts, and passes them on with a time.
 * GetHarvesterConfig sorts out buildings that are not harvesters, and the methods that take a
 * config expect its result. CalculateYield starts from ids instead and throws when a lookup fails.
 */
#include "client/region/data/RegionHarvestUtils.h"

#include <cmath>
#include <stdexcept>

#include "client/core/runtime/Time.h"
#include "client/region/data/BaseData.h"
#include "client/region/data/StorageUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/region/HarvestRules.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Saturate.h"

// Null, a level of 0 or less, a missing row and another building class all end in null. CanCollect
// and CalculateYield rely on this instead of checking the class themselves. The result belongs to
// the building's current level, so fetch it again after an upgrade.
const HarvesterConfig* RegionHarvestUtils::GetHarvesterConfig(const BuildingData* building) {
  if (!building || building->level <= 0) return nullptr;
  const BuildingConfig* config = building->Config();
  if (!config || config->BuildingClass != BuildingConfig::HARVESTER) return nullptr;
  return RulesFacade::Instance().GetHarvesterConfig(config->BuildingType, building->level);
}

std::int32_t RegionHarvestUtils::GetMaxYield(const BuildingData& building, const HarvesterConfig& config) {
  const BuildingConfig* row = building.Config();
  // Without a row the buffs cannot be worked out, so the plain maximum of the config stands in.
  return row ? HarvestRules::MaxYield(*row, config, LocalPlayer(), Hux::Time::NowMS()) : config.GetMaxYield();
}

float RegionHarvestUtils::GetYield(const BuildingData& building, const HarvesterConfig& config, std::int64_t now) {
  const BuildingConfig* row = building.Config();
  // A building that has no harvestData yet counts as empty.
  if (!row || !building.harvestData) return 0;
  const auto& [uncollected, lastHarvestTime] = *building.harvestData;
  return HarvestRules::Yield(*row, config, uncollected, lastHarvestTime, LocalPlayer(), now);
}

RegionHarvestUtils::Harvest RegionHarvestUtils::CalculateYield(std::string_view baseId, std::string_view entityId,
                                                               std::int64_t now) {
  // Throws on every call, so the pointers checked with it below are not null afterwards.
  const auto fail = [](const std::string& what) {
    throw std::invalid_argument(fmt::format("{} {}", LocalPlayerUtils::uid(), what));
  };
  const auto base = LocalPlayerUtils::GetBaseDataById(baseId);
  if (!base) fail(fmt::format("no BaseData found with baseId={}", baseId));
  const auto building = base->BuildingDataForEntityId(entityId);
  if (!building) fail(fmt::format("no BuildingData found with entityId={}", entityId));
  const BuildingConfig* row = building->Config();
  if (!row) fail(fmt::format("no BuildingConfig found with buildingConfigId={}", building->buildingConfigId));
  const HarvesterConfig* config = GetHarvesterConfig(building.get());
  if (!config) {
    fail(fmt::format("no HarvesterConfig found with BuildingType={} level={}", std::string_view(row->BuildingType),
                     building->level));
  }
  // Without harvestData the harvest counts as having started at `now` with nothing left over, so
  // nothing has grown yet.
  const auto [uncollected, lastHarvestTime] = building->harvestData.value_or(RegionHarvestData{.lastHarvestTime = now});
  // With 12.7 units grown and room for 10, the amount is 10 and 2.7 stay behind.
  const auto harvest = HarvestRules::CalculateHarvest(*row, *config, uncollected, lastHarvestTime, LocalPlayer(), now);
  return {harvest.amount, harvest.leftOver};
}

bool RegionHarvestUtils::IsStorageFull(const HarvesterConfig& config) {
  return StorageUtils::GetStorageRemaining(config.Item) == 0;
}

bool RegionHarvestUtils::HasYield(const BuildingData* building, const HarvesterConfig* config) {
  // Null arguments give false, so the result of GetHarvesterConfig can be passed in unchecked. A
  // yield of 0.99 is not enough, 1.0 is.
  return building && config && GetYield(*building, *config, Hux::Time::NowMS()) >= 1;
}

bool RegionHarvestUtils::CanCollect(const BuildingData& building) {
  // This check must come first: it turns away buildings that are not harvesters, for which
  // CalculateYield would throw. The building must also stand in the home base, because it is
  // looked up there again by its id.
  if (!HasYield(&building, GetHarvesterConfig(&building))) return false;
  return CalculateYield(LocalPlayerUtils::HomeBase()->baseId, building.entityId, Hux::Time::NowMS()).amount > 0;
}

std::int64_t RegionHarvestUtils::GetSecondsUntilFull(const BuildingData& building, const HarvesterConfig& config,
                                                     std::int64_t now) {
  // With a maximum of 100, a yield of 40 and a rate of 0.5 per second, 60 units are missing and
  // the result is 120 seconds. A full harvester gives 0.
  const float missing = static_cast<float>(GetMaxYield(building, config)) - GetYield(building, config, now);
  return missing > 0 ? engine::Saturate<std::int64_t>(std::nearbyint(missing / config.GetRate())) : 0;
}

bool RegionHarvestUtils::CollectorIsFull(const BuildingData& building, const HarvesterConfig& config) {
  return GetYield(building, config, Hux::Time::NowMS()) == static_cast<float>(config.GetMaxYield());
}

std::int64_t RegionHarvestUtils::GetPickReadyTime(const BuildingData* building, const HarvesterConfig* config) {
  if (!building || !building->harvestData || !config) return 0;
  // The config counts in seconds, the timestamp in milliseconds: 30 seconds add 30000. Widening
  // before the multiplication keeps a long time from overflowing 32 bits.
  return building->harvestData->lastHarvestTime + std::int64_t{config->TimeUntilPick} * 1000;
}
