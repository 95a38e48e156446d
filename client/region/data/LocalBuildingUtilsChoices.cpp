// What the player may do with the buildings of the home base, and what to do next.

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/region/BuildingRules.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/kit/RequirementUtils.h"

namespace {

using BuildCheck = LocalPlayerUtils::BuildCheck;

bool IsLocked(const BuildingConfig& config) {
  const std::string_view type = config.BuildingType;
  // A type without an entry in Unlocks is never locked, so IsUnlocked is asked only about types
  // that have one.
  return WorldRulesFacade::Instance().worldRules->Unlocks.Find(type) && !LocalPlayerUtils::IsUnlocked(type);
}

// Calls `step` with each row that the build menu can offer, and with the result of its build check.
void ForEachBuildOption(const auto& step) {
  const std::string baseId = LocalPlayerUtils::HomeBase()->baseId;
  for (const BuildingConfig* config :
       RulesFacade::Instance().GetBuildingConfigForFactions(LocalPlayerUtils::Faction())) {
    // Rows with a BuildOption below 1 are left out before the build check runs. `step` gets the
    // row itself, not a copy, so its address may be kept after the loop.
    if (config->BuildOption >= 1) step(*config, LocalPlayerUtils::CanBuildBuilding(baseId, config->id));
  }
}

}  // namespace

bool LocalBuildingUtils::IsUpgradable(const BuildingData& building) {
  const BuildingConfig* config = building.Config();
  // A next level exists only if UpgradesTo leads to a row in the rules; having an id there is not
  // enough.
  return config && RulesFacade::Instance().GetBuildingConfig(config->UpgradesTo, /*allowInvalid=*/false);
}

bool LocalBuildingUtils::CanUpgrade(const BuildingData& building) {
  // IsUpgradable must come first, since it ensures that Config() is not null. The row of the
  // current level holds the conditions for reaching the next one, so a building of level 3 is
  // checked against its own row.
  return IsUpgradable(building) && RequirementUtils::FulfillsRequirementsAndCosts(*building.Config());
}

bool LocalBuildingUtils::FulfillsRequirementsForUpgrade(const BuildingData& building) {
  return IsUpgradable(building) && RequirementUtils::FulfillsRequirements(*building.Config());
}

std::int32_t LocalBuildingUtils::GetCostToFinalize(const BuildingData& building, std::int64_t now) {
  // The caller passes the time, so several prices can be worked out for the same moment.
  return BuildingRules::PriceToFinish(building.GetUpgradeCompleteTimestamp(), LocalPlayer(), now);
}

bool LocalBuildingUtils::CanFreeRushUpgrade(const BuildingData* building) {
  // A price of 0 is free and a price of 1 is not. Null and idle buildings give false, so callers
  // may pass a pointer that they have not checked.
  return building && building->IsUpgrading() && GetCostToFinalize(*building, Hux::Time::NowMS()) < 1;
}

bool LocalBuildingUtils::CanRushUpgrade(const BuildingData& building) {
  return building.IsUpgrading() &&
         LocalPlayerUtils::CanAffordHardCurrency(GetCostToFinalize(building, Hux::Time::NowMS()));
}

bool LocalBuildingUtils::IsUpgradeComplete(const BuildingData& building) {
  return building.IsUpgrading() && Hux::Time::NowMS() >= building.GetUpgradeCompleteTimestamp();
}

bool LocalBuildingUtils::CanAskForHelp(const BuildingData& building) {
  // Help is pointless once the upgrade can be finished for free. CanFreeRushUpgrade is false for
  // an idle building, so this line does not rule one out.
  return !building.helpRequested && AllianceUtils::CanRequestHelp() && !CanFreeRushUpgrade(&building);
}

std::int64_t LocalBuildingUtils::GetCurrentUpgradeDurationMS(const BuildingData& building) {
  // This is the time left, not the full length of the upgrade. It turns negative when the time is
  // over: completion at 5000 and a clock at 7000 give -2000.
  return building.GetUpgradeCompleteTimestamp() - Hux::Time::NowMS();
}

std::int32_t LocalBuildingUtils::BuildingsToBuild() {
  std::int32_t count = 0;
  ForEachBuildOption([&](const BuildingConfig&, BuildCheck check) {
    // The comparison adds 1 or 0. Buildings that fail only on cost are counted too.
    count += check == BuildCheck::Success || check == BuildCheck::CannotAffordCost;
  });
  return count;
}

std::string LocalBuildingUtils::GetNextBuildableBuildingType(bool affordableWithoutHC) {
  const BuildingConfig* cheapestConfig = nullptr;
  ForEachBuildOption([&](const BuildingConfig& config, BuildCheck check) {
    const bool canBuild =
        check == BuildCheck::Success || (check == BuildCheck::CannotAffordCost && !affordableWithoutHC);
    if (!canBuild) return;
    // Only the SC cost is compared, and on a tie the earlier row stays.
    if (!cheapestConfig || RedeemerUtil::GetSCCost(config.spends) < RedeemerUtil::GetSCCost(cheapestConfig->spends)) {
      cheapestConfig = &config;
    }
  });
  return cheapestConfig ? std::string(std::string_view(cheapestConfig->BuildingType)) : "";
}

LocalBuildingUtils::Building LocalBuildingUtils::GetNextUpgradableBuilding() {
  Building cheapest;
  for (const Building& building : LocalPlayerUtils::HomeBase()->buildingData) {
    const BuildingConfig* config = building->Config();
    if (!config || building->IsUpgrading() || IsLocked(*config)) continue;
    if (!FulfillsRequirementsForUpgrade(*building)) continue;
    // The first building that can be paid for ends the search, even if a cheaper one follows. The
    // minimum below is therefore only taken among buildings that cannot be paid for. If those cost
    // 500 and 300, the one for 300 is returned.
    if (RequirementUtils::CheckCosts(*config)) return building;
    const std::int32_t cost = RedeemerUtil::GetSCCost(config->spends);
    if (!cheapest || cost < RedeemerUtil::GetSCCost(cheapest->Config()->spends)) cheapest = building;
  }
  // The fallback does not check requirements or skip running upgrades, so the result may be a
  // building that cannot be upgraded right now.
  return cheapest ? cheapest : GetLowestLevelBuilding();
}

LocalBuildingUtils::Building LocalBuildingUtils::GetLowestLevelBuilding() {
  Building lowestBuilding;
  for (const Building& building : LocalPlayerUtils::HomeBase()->buildingData) {
    const BuildingConfig* config = building->Config();
    // Checks only that an id for the next level is present, which is weaker than IsUpgradable.
    if (!config || config->UpgradesTo.empty() || IsLocked(*config)) continue;
    if (!lowestBuilding || config->Level < lowestBuilding->Config()->Level) lowestBuilding = building;
  }
  return lowestBuilding;
}
