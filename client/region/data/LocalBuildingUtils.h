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

// Answers questions about the buildings of the home base. Lookups by type or class skip buildings without a row in the
// rules, and compare levels by these rows. Of equal buildings, lookups return the first; if nothing is found, null,
// unless noted otherwise. Builder 0 always exists; the others last as long as their buffs. Main thread.
struct LocalBuildingUtils {
  using Building = std::shared_ptr<BuildingData>;

  // ---- Lookup
  static std::vector<Building> GetBuildingsOfType(std::string_view type);  // "ANY": all
  static std::vector<Building> GetBuildingsOfClass(std::string_view buildingClass);
  static std::int32_t CountBuildingsOfType(std::string_view type);
  static Building GetHighestLevelBuildingOfType(std::string_view type);
  static Building GetLowestLevelBuildingOfType(std::string_view type);
  // Ignores buildings that are not built yet.
  static Building GetHighestLevelBuildingOfClass(std::string_view buildingClass);
  static Building GetLowestLevelBuildingOfClass(std::string_view buildingClass);
  static Building GetBuildingByConfigId(std::string_view configId);
  static std::int32_t GetLevelOfType(std::string_view type);  // the highest; 0 if there is no such building
  static bool HasRequiredBuildingTypeLevel(std::string_view type, std::int32_t level);
  static std::int32_t GetBuildingLevelOfClass(std::string_view baseId, std::string_view buildingClass);
  // Returns 0 if the base has no building of this class.
  static std::int32_t GetBuildingLevelOfClass(const BaseData& base, std::string_view buildingClass);
  // Returns the row of the player's building of this class.
  static const BuildingConfig* GetBuildingConfigByClass(std::string_view buildingClass);
  // Searches all rows in the rules, whatever the player has built.
  static const BuildingConfig* GetBuildingConfigByBuildingType(std::string_view type, std::string_view faction,
                                                               std::int32_t level);
  static std::int32_t GetMaxBuildingLevelForType(std::string_view type);  // in the rules; throws for an unknown type
  static std::int32_t GetBuildingLimit(std::string_view /*type*/) { return 1; }
  static bool CanBuildingMove(const BuildingConfig& config);
  static std::int32_t GetBaseMaxHealth();          // health of the gate; throws unless there is exactly one
  static bool HasSeen(std::string_view configId);  // whether the player has seen it in the build menu
  static std::string GetFlavorName(const BuildingData& building);  // in the player's language
  static std::string GetFlavorInfo(const BuildingData& building);

  // ---- Builders
  static std::int32_t NumBuildingsUpgrading();
  static std::int32_t NumBuildingsActivelyUpgrading();                 // ignores upgrades whose time is over
  static Building GetUpgradingBuilding(std::int32_t index);            // the building that this builder is upgrading
  static std::int32_t GetFreeBuildSlot(const BuildingConfig& config);  // index of a free builder; -1: none
  static bool IsBuildQueueAvailable(const BuildingConfig& config) { return GetFreeBuildSlot(config) != -1; }
  static std::int32_t GetNumTempBuildQueues();
  static std::int32_t GetNumBuildQueues() { return 1 + GetNumTempBuildQueues(); }

  // ---- Products and buffs
  static Building GetFirstBuildingGivingItem(std::string_view item);  // one that harvests or crafts the item
  // Sets both flags to whether that building harvests the item.
  static Building GetFirstBuildingGivingItem(std::string_view item, bool& isHarvestBuilding, bool& isUnlocked);
  // Returns the row of the lowest level that crafts the item.
  static const BuildingConfig* GetFirstBuildingConfigGivingItem(std::string_view item);
  static std::vector<std::string> GetUnlockOptions(const BuildingData& building);  // the recipes that it can craft now
  // Returns the buff's amount at the type's highest level.
  static std::int32_t GetBuildingBuffByName(std::string_view type, std::string_view buffId);
  static std::int32_t GetMaxFreeBuffActivatorSlots();
  static std::int32_t GetMaxPaidBuffActivatorSlots();

  // ---- Positions
  // Creates a building, but leaves it to the caller to add it to `base`. Adds only the boats of a trading post.
  static Building InitBuilding(const std::string& entityId, const std::string& configId, RegionPos pos, BaseData& base);
  static void GetBuildingPositionAndRotation(const BuildingData& building, engine::Vector3& position,
                                             engine::Quaternion& rotation);
  static engine::Vector3 GetBuildingPosition(const BuildingData& building);
  static std::optional<engine::Vector3> GetLocatorPosition(std::string_view id);  // a position defined in the rules
  static engine::Quaternion GetLocatorRotation(std::string_view id);

  // ---- Actions that are possible now
  static bool IsUpgradable(const BuildingData& building);  // whether there is a next level
  static bool CanUpgrade(const BuildingData& building);    // whether the next level's requirements and costs are met
  static bool FulfillsRequirementsForUpgrade(const BuildingData& building);  // like CanUpgrade, but ignores the costs
  // Returns the price in "hc" for finishing the upgrade now.
  static std::int32_t GetCostToFinalize(const BuildingData& building, std::int64_t now);
  static bool CanFreeRushUpgrade(const BuildingData* building);
  static bool CanRushUpgrade(const BuildingData& building);
  static bool IsUpgradeComplete(const BuildingData& building);
  static bool CanAskForHelp(const BuildingData& building);  // assumes that the building is upgrading
  static std::int64_t GetCurrentUpgradeDurationMS(const BuildingData& building);

  // ---- Suggestions
  static std::int32_t BuildingsToBuild();  // number of buildings that the build menu offers
  static std::string GetNextBuildableBuildingType(bool affordableWithoutHC);  // the cheapest; empty if there is none
  static Building GetNextUpgradableBuilding();
  static Building GetLowestLevelBuilding();  // ignores buildings without a next level

  // ---- The tutorial's camera focus on the animals of an area
  static Hux::Action<const std::string&> OnGiveHuntableCameraFocus, OnReleaseHuntableCameraFocus;
  static void GiveHuntableCameraFocus(const std::string& areaId);
  static void ReleaseHuntableCameraFocus(const std::string& areaId);
};
