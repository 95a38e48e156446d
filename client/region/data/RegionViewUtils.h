#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "client/region/data/BaseData.h"
#include "engine/core/Math.h"

struct BuildingConfig;

// Converts between grid cells, the ground and the screen of the home base, and finds out where buildings fit. A
// building's position is its lower left cell. Main thread.
struct RegionViewUtils {
  static constexpr float WORLD_UNITS_PER_REGION_POS_UNIT = 2;
  static constexpr std::int32_t INTER_BUILDING_BUFFER_SPACING = 0;

  static engine::Vector3 MapPositionForRegionPos(RegionPos pos);  // a cell's lower left corner
  static RegionPos RegionPositionForMapPosition(const engine::Vector3& position);
  // Returns the building's center.
  static engine::Vector3 MapPositionForBuilding(const BuildingConfig& config, RegionPos gridPos);
  static engine::Vector3 MapPositionForBuilding(const BuildingData& building);
  static engine::Vector3 MapPositionForBuildingClass(std::string_view buildingClass);  // first match, or the origin
  static engine::Vector3 MapPositionForUIPosition(engine::Vector2 screenPos);  // the ground under a screen position
  // Returns the position at which the building is centered on the touch.
  static RegionPos RegionPosForBuildingAtTouchPos(const BuildingConfig& config, engine::Vector2 screenPos);

  static bool IsBuildingWithinBuildableRegion(const BuildingConfig& config, RegionPos pos);
  static bool IsBuildingWithinCustomBounds(const BuildingConfig& config, RegionPos customBounds, RegionPos pos);
  // Whether a building with the row `otherConfig` would overlap `building` if both had `buffer` more cells on each
  // side.
  static bool IsBuildingIntersectingBuilding(const BuildingData& building, const BuildingConfig& otherConfig,
                                             RegionPos otherPos, std::int32_t buffer);
  // Ignores buildings with the row `config`, and the building that is being moved.
  static bool IsBuildingIntersectingAnyBuilding(const BuildingConfig& config, RegionPos pos);
  // `buffer` has no effect.
  static bool IsRectIntersectingBuilding(const BuildingConfig& config, RegionPos buildingPos, RegionPos rectPos,
                                         RegionPos rectSize, std::int32_t buffer);
  static bool IsRectIntersectingAnyBuilding(const engine::Rect& cells);  // ignores the building that is being moved
  static bool CanMoveBuildingToPos(std::string_view buildingConfigId, RegionPos newPos);
  static bool IsBuildingEncroaching(const BuildingConfig& config, RegionPos pos);  // whether it cannot stand at `pos`
  // Returns the nearest free position, which may be `centerPos`; nothing if everything is occupied.
  static std::optional<RegionPos> FindValidBuildingPos(const BuildingConfig& config, RegionPos centerPos);

  static std::shared_ptr<BuildingData> GetUpgradingBuilding();  // the first one, or null
  static bool ShouldShowPick(const BuildingData& building);     // whether a harvester has gathered for long enough
  // Whether ShouldShowPick() is true, and some of the harvest fits into the storage.
  static bool IsHarvestReady(const BuildingData& building);

  static void RecordTapPosition(const BuildingData& building);  // makes the next collected items fly from the building
  // Lets harvested items fly from a UI position to the counter. A few icons stand for many items.
  static void SpawnDoobers(const std::string& item, std::int32_t amount, const engine::Vector3& uiWorldPos,
                           float scaleMultiplier);
  static void SpawnHarvestItemDoober(const engine::Vector3& uiWorldPos, const std::string& itemId, std::int32_t count,
                                     float angleRange, float angleOffset, float scaleMultiplier);

  // Whether the player could unlock this army slot now.
  static bool IsSlotUnlockable(std::string_view slotId);
  static bool ShouldUnlockSlot1Perch();
};
