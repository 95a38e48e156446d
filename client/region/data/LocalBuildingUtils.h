#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/region/data/BaseData.h"

struct BuildingConfig;

// The rules of the home base's buildings. Levels are those of the rules' rows. What reads a building whose row is
// missing throws.
struct LocalBuildingUtils {
  using Building = std::shared_ptr<BuildingData>;

  static std::vector<Building> GetBuildingsOfType(std::string_view type);  // "ANY": all
  static Building GetHighestLevelBuildingOfType(std::string_view type);    // the first of equals; null without any
  static Building GetBuildingOfClass(const BaseData& base, std::string_view buildingClass);  // null without one
  static std::int32_t GetBuildingLevelOfClass(const BaseData& base, std::string_view buildingClass);  // 0 without one
  static std::int32_t GetBuildingLimit(std::string_view /*type*/) { return 1; }

  // Who could upgrade a building now: 0 is the builder who is always there; -1: nobody.
  static std::int32_t GetFreeBuildSlot(const BuildingConfig& config);
  static bool IsBuildQueueAvailable(const BuildingConfig& config) { return GetFreeBuildSlot(config) != -1; }

  static std::string GetFlavorName(const BuildingData& building);  // in the player's language
  static const BuildingConfig* ConfigOf(const BuildingData& building);  // null while it has no id
};
