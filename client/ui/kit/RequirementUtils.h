#pragma once

#include <string_view>

#include "client/rules/data/RequirementsConfig.h"

// Whether the player meets what something requires. Lists of buildings and levels that differ in length throw.
struct RequirementUtils {
  static bool HasBuildingRequirement(std::string_view buildingType, int level);  // in the home base
  static bool CheckBuildingRequirement(const RequirementsConfig& requirements);
  static bool CheckPlayerLevelRequirement(const RequirementsConfig& requirements);
  static bool CheckCosts(const RequirementsConfig& requirements);  // whether the player can pay now
  static bool FulfillsRequirements(const RequirementsConfig& requirements);  // all but the costs
  static bool FulfillsRequirementsAndCosts(const RequirementsConfig& requirements);
  static bool FulfillsCosts(const RequirementsConfig& requirements) { return CheckCosts(requirements); }
};
