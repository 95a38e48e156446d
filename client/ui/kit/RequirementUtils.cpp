/*
 * Answers whether the local player meets requirements. The checks for a single building search a
 * list here, by type or by class, while the others delegate to BuildingRules or LocalPlayerUtils.
 * Costs are checked apart from the rest, so callers can tell unmet requirements from a lack of
 * means.
 */
#include "client/ui/kit/RequirementUtils.h"

#include <algorithm>

#include "client/region/data/BaseData.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/region/BuildingRules.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"

// The static empty list allows returning a reference in both cases, so a player without a base
// simply has no buildings.
static const RequirementUtils::Buildings& BuildingsAtHome() {
  static const RequirementUtils::Buildings none;
  return LocalPlayerUtils::HasBase() ? LocalPlayerUtils::HomeBase()->buildingData : none;
}

// `trait` selects the config field to compare, which lets type and class share one search.
// Buildings without a config are skipped. One building must reach the level alone: level 5
// satisfies 3, but two of level 2 do not.
static bool HasBuildingWith(const RequirementUtils::Buildings& buildings, InternedString BuildingConfig::*trait,
                            std::string_view value, int level) {
  return std::ranges::any_of(buildings, [&](const auto& building) {
    const BuildingConfig* config = building->Config();
    return config && config->*trait == value && config->Level >= level;
  });
}

bool RequirementUtils::HasBuildingRequirement(std::string_view buildingType, int level) {
  return HasBuildingWith(BuildingsAtHome(), &BuildingConfig::BuildingType, buildingType, level);
}

bool RequirementUtils::HasBuildingClassRequirement(const Buildings& buildings, std::string_view buildingClass,
                                                   int level) {
  return HasBuildingWith(buildings, &BuildingConfig::BuildingClass, buildingClass, level);
}

bool RequirementUtils::CheckBuildingRequirement(const RequirementsConfig& requirements) {
  return BuildingRules::HasBuildings(requirements, LocalPlayer());
}

bool RequirementUtils::CheckPlayerLevelRequirement(const RequirementsConfig& requirements) {
  return LocalPlayerUtils::Level() >= requirements.RequiredPlayerLevel;
}

bool RequirementUtils::CheckCosts(const RequirementsConfig& requirements) {
  return LocalPlayerUtils::CanApplySpends(requirements.spends, /*ignoreBuyable=*/false);
}

bool RequirementUtils::FulfillsRequirements(const RequirementsConfig& requirements) {
  return BuildingRules::MeetsRequirements(requirements, LocalPlayer());
}

bool RequirementUtils::FulfillsRequirementsAndCosts(const RequirementsConfig& requirements) {
  // The costs are looked at only if everything else is met.
  return FulfillsRequirements(requirements) && CheckCosts(requirements);
}
