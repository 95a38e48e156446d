#include "client/ui/kit/RequirementUtils.h"

#include <algorithm>
#include <stdexcept>

#include "client/region/data/BaseData.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/session/LocalPlayerUtils.h"

static const RequirementUtils::Buildings& BuildingsAtHome() {
  static const RequirementUtils::Buildings none;
  return LocalPlayerUtils::HasBase() ? LocalPlayerUtils::HomeBase()->buildingData : none;
}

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
  const bool byClass = !requirements.RequiredBuildingClass.empty();
  const auto& names = byClass ? requirements.RequiredBuildingClass : requirements.RequiredBuildingType;
  const auto& levels = requirements.RequiredBuildingLevel;
  if (names.empty()) return true;
  if (names.size() != levels.size()) {
    throw std::runtime_error(fmt::format("RequiredBuilding{} RequiredBuildingLevel different counts ({}/{})",
                                         byClass ? "Class" : "Type", names.size(), levels.size()));
  }
  const auto trait = byClass ? &BuildingConfig::BuildingClass : &BuildingConfig::BuildingType;
  for (std::size_t i = 0; i < names.size(); ++i) {
    if (!HasBuildingWith(BuildingsAtHome(), trait, names[i], levels[i])) return false;
  }
  return true;
}

bool RequirementUtils::CheckPlayerLevelRequirement(const RequirementsConfig& requirements) {
  return LocalPlayerUtils::Level() >= requirements.RequiredPlayerLevel;
}

bool RequirementUtils::CheckCosts(const RequirementsConfig& requirements) {
  return LocalPlayerUtils::CanApplySpends(requirements.spends, false);
}

bool RequirementUtils::FulfillsRequirements(const RequirementsConfig& requirements) {
  return CheckBuildingRequirement(requirements) && CheckPlayerLevelRequirement(requirements);
}

bool RequirementUtils::FulfillsRequirementsAndCosts(const RequirementsConfig& requirements) {
  return FulfillsRequirements(requirements) && CheckCosts(requirements);
}
