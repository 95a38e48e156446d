#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/data/RedeemerObject.h"

// What the home base must have reached before something can be built or unlocked.
struct RequirementsConfig {
  std::int32_t RequiredPlayerLevel = 0;            // below 1: none
  std::vector<std::string> RequiredBuildingType;   // each needs the level at the same index of RequiredBuildingLevel
  std::vector<std::string> RequiredBuildingClass;  // if not empty, replaces RequiredBuildingType
  std::vector<std::int32_t> RequiredBuildingLevel;
  std::vector<RedeemerObject> spends;

  static void describe(auto& type) {
    Fields<&RequirementsConfig::RequiredPlayerLevel, &RequirementsConfig::RequiredBuildingType,
           &RequirementsConfig::RequiredBuildingClass, &RequirementsConfig::RequiredBuildingLevel,
           &RequirementsConfig::spends>(type);
  }
};
