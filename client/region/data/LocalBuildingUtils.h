#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/region/data/BaseData.h"
#include "engine/core/Math.h"

struct BuildingConfig;

// The rules of the home base's buildings. Levels are those of the rules' rows. Of equals the first counts, and a
// building or row that is not there is null, unless it says otherwise. What reads a building whose row is missing
// throws. Main thread.
struct LocalBuildingUtils {
  using Building = std::shared_ptr<BuildingData>;

  // ---- Which there are
  static std::vector<Building> GetBuildingsOfType(std::string_view type);  // "ANY": all
  static std::vector<Building> GetBuildingsOfClass(std::string_view buildingClass);
  static std::int32_t CountBuildingsOfType(std::string_view type);
  static Building GetHighestLevelBuildingOfType(std::string_view type);
  static Building GetLowestLevelBuildingOfType(std::string_view type);
  static Building GetHighestLevelBuildingOfClass(std::string_view buildingClass);  // of those that are built
  static Building GetLowestLevelBuildingOfClass(std::string_view buildingClass);
  static Building GetBuildingByConfigId(std::string_view configId);
  static bool HasRequiredBuildingTypeLevel(std::string_view type, std::int32_t level);
  static std::int32_t GetBuildingLevelOfClass(std::string_view baseId, std::string_view buildingClass);
  static std::int32_t GetBuildingLevelOfClass(const BaseData& base, std::string_view buildingClass);  // 0 without one
  static const BuildingConfig* GetBuildingConfigByClass(
      std::string_view buildingClass);  // of the one that stands there
  static const BuildingConfig* GetBuildingConfigByBuildingType(std::string_view type, std::string_view faction,
                                                               std::int32_t level);  // of the rules
  static std::int32_t GetMaxBuildingLevelForType(std::string_view type);  // of the rules; throws for an unknown type
  static std::int32_t GetBuildingLimit(std::string_view /*type*/) { return 1; }
  static bool CanBuildingMove(const BuildingConfig& config);
  static std::int32_t GetBaseMaxHealth();                          // of the gate; throws unless there is exactly one
  static bool HasSeen(std::string_view configId);                  // in the build menu
  static std::string GetFlavorName(const BuildingData& building);  // in the player's language
  static std::string GetFlavorInfo(const BuildingData& building);

  // ---- Builders. Number 0 is always there; the others come with buffs, and go with them.
  static std::int32_t NumBuildingsUpgrading();
  static std::int32_t NumBuildingsActivelyUpgrading();                 // whose time has not run out
  static Building GetUpgradingBuilding(std::int32_t index);            // on which that builder works
  static std::int32_t GetFreeBuildSlot(const BuildingConfig& config);  // who could upgrade a building now; -1: nobody
  static bool IsBuildQueueAvailable(const BuildingConfig& config) { return GetFreeBuildSlot(config) != -1; }
  static std::int32_t GetNumTempBuildQueues();
  static std::int32_t GetNumBuildQueues() { return 1 + GetNumTempBuildQueues(); }

  // ---- What they give
  static Building GetFirstBuildingGivingItem(std::string_view item);                     // it harvests or crafts it
  static const BuildingConfig* GetFirstBuildingConfigGivingItem(std::string_view item);  // the lowest level that does
  static std::vector<std::string> GetUnlockOptions(const BuildingData& building);  // the recipes that it can craft now
  static std::int32_t GetBuildingBuffByName(std::string_view type, std::string_view buffId);  // at its last level
  static std::int32_t GetMaxFreeBuffActivatorSlots();
  static std::int32_t GetMaxPaidBuffActivatorSlots();

  // ---- Where they stand. A new one is not in the base yet.
  static Building InitBuilding(const std::string& entityId, const std::string& configId, RegionPos pos, BaseData& base);
  static void GetBuildingPositionAndRotation(const BuildingData& building, engine::Vector3& position,
                                             engine::Quaternion& rotation);
  static engine::Vector3 GetBuildingPosition(const BuildingData& building);
  static std::optional<engine::Vector3> GetLocatorPosition(std::string_view id);  // a place that the rules name
  static engine::Quaternion GetLocatorRotation(std::string_view id);              // which way it looks

  // ---- What the player may do with one, now
  static bool IsUpgradable(const BuildingData& building);                                 // there is a next level
  static bool CanUpgrade(const BuildingData& building);                                   // and all that it needs
  static bool FulfillsRequirementsForUpgrade(const BuildingData& building);               // the same without its costs
  static std::int32_t GetCostToFinalize(const BuildingData& building, std::int64_t now);  // to end it at once, in "hc"
  static bool CanFreeRushUpgrade(const BuildingData* building);
  static bool CanRushUpgrade(const BuildingData& building);
  static bool IsUpgradeComplete(const BuildingData& building);
  static bool CanAskForHelp(const BuildingData& building);  // of one that is upgrading
  static std::int64_t GetCurrentUpgradeDurationMS(const BuildingData& building);

  // ---- What to do next
  static std::int32_t BuildingsToBuild();                                     // how many the build menu offers
  static std::string GetNextBuildableBuildingType(bool affordableWithoutHC);  // the cheapest; empty without any
  static Building GetNextUpgradableBuilding();
  static Building GetLowestLevelBuilding();  // of those that have a next level

  // ---- The tutorial turns the camera to the animals of an area, and away again
  static Hux::Action<const std::string&> OnGiveHuntableCameraFocus, OnReleaseHuntableCameraFocus;
  static void GiveHuntableCameraFocus(const std::string& areaId);
  static void ReleaseHuntableCameraFocus(const std::string& areaId);
};
