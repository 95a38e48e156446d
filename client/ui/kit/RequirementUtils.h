#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "client/rules/data/RequirementsConfig.h"

struct BuildingData;

// Whether the player meets what something requires. Lists of buildings and levels that differ in length throw.
struct RequirementUtils {
  using Buildings = std::vector<std::shared_ptr<BuildingData>>;

  // At that level or above: in the home base, and among those of a list.
  static bool HasBuildingRequirement(std::string_view buildingType, int level);
  static bool HasBuildingClassRequirement(const Buildings& buildings, std::string_view buildingClass, int level);

  static bool CheckBuildingRequirement(const RequirementsConfig& requirements);
  static bool CheckPlayerLevelRequirement(const RequirementsConfig& requirements);
  static bool CheckCosts(const RequirementsConfig& requirements);  // whether the player can pay now
  static bool FulfillsRequirements(const RequirementsConfig& requirements);  // all but the costs
  static bool FulfillsRequirementsAndCosts(const RequirementsConfig& requirements);
  static bool FulfillsCosts(const RequirementsConfig& requirements) { return CheckCosts(requirements); }
};
