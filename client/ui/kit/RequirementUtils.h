#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "client/rules/data/RequirementsConfig.h"

struct BuildingData;

// Checks whether the player meets requirements. Throws if lists of buildings and levels differ in length.
struct RequirementUtils {
  using Buildings = std::vector<std::shared_ptr<BuildingData>>;

  // Whether the home base has a building of this type and at least this level.
  static bool HasBuildingRequirement(std::string_view buildingType, int level);
  // Whether `buildings` contains one of this class and at least this level.
  static bool HasBuildingClassRequirement(const Buildings& buildings, std::string_view buildingClass, int level);

  static bool CheckBuildingRequirement(const RequirementsConfig& requirements);
  static bool CheckPlayerLevelRequirement(const RequirementsConfig& requirements);
  static bool CheckCosts(const RequirementsConfig& requirements);            // whether the player can pay now
  static bool FulfillsRequirements(const RequirementsConfig& requirements);  // checks everything except the costs
  static bool FulfillsRequirementsAndCosts(const RequirementsConfig& requirements);
  static bool FulfillsCosts(const RequirementsConfig& requirements) { return CheckCosts(requirements); }
};
