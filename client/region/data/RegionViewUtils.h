#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "client/region/data/BaseData.h"
#include "engine/core/Math.h"

struct BuildingConfig;

// Where the buildings of the home base stand on its ground, and where others fit. A building covers the cells from its
// position on. Main thread.
struct RegionViewUtils {
  static constexpr float WORLD_UNITS_PER_REGION_POS_UNIT = 2;

  static engine::Vector3 MapPositionForRegionPos(RegionPos pos);  // a cell's lower corner
  static RegionPos RegionPositionForMapPosition(const engine::Vector3& position);
  static engine::Vector3 MapPositionForBuilding(const BuildingConfig& config, RegionPos gridPos);  // its middle
  static engine::Vector3 MapPositionForBuilding(const BuildingData& building);
  static engine::Vector3 MapPositionForBuildingClass(std::string_view buildingClass);  // the first one's, or the origin
  static engine::Vector3 MapPositionForUIPosition(engine::Vector2 screenPos);          // the ground that is seen there
  static RegionPos RegionPosForBuildingAtTouchPos(const BuildingConfig& config,
                                                  engine::Vector2 screenPos);  // around it

  static bool IsBuildingWithinBuildableRegion(const BuildingConfig& config, RegionPos pos);
  static bool IsBuildingWithinCustomBounds(const BuildingConfig& config, RegionPos customBounds, RegionPos pos);
  // Those of the same row are passed over: the building itself may be on the move.
  static bool IsBuildingIntersectingAnyBuilding(const BuildingConfig& config, RegionPos pos);
  static bool IsRectIntersectingAnyBuilding(const engine::Rect& cells);  // but for the one on the move
  static bool CanMoveBuildingToPos(std::string_view buildingConfigId, RegionPos newPos);
  static bool IsBuildingEncroaching(const BuildingConfig& config, RegionPos pos);  // it cannot stand there
  // The nearest place where it can, which may be the same. Nothing where all is taken.
  static std::optional<RegionPos> FindValidBuildingPos(const BuildingConfig& config, RegionPos centerPos);

  static std::shared_ptr<BuildingData> GetUpgradingBuilding();  // the first one, or null
  static bool ShouldShowPick(const BuildingData& building);     // a harvester has gathered for long enough
  static bool IsHarvestReady(const BuildingData& building);     // and some of it fits into the storage

  static void RecordTapPosition(const BuildingData& building);  // what it gives now flies from there
  // What was harvested flies from a place in the world of widgets to where it is counted, a few pictures for many.
  static void SpawnDoobers(const std::string& item, std::int32_t amount, const engine::Vector3& uiWorldPos,
                           float scaleMultiplier);
  static void SpawnHarvestItemDoober(const engine::Vector3& uiWorldPos, const std::string& itemId, std::int32_t count,
                                     float angleRange, float angleOffset, float scaleMultiplier);

  // A place for another army could be unlocked now.
  static bool IsSlotUnlockable(std::string_view slotId);
  static bool ShouldUnlockSlot1Perch();
};
