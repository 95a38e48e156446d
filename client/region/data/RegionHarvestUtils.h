#pragma once

#include <cstdint>
#include <string_view>

#include "client/region/data/BuildingData.h"

struct HarvesterConfig;

// What the harvesters of the home base have gathered. Times are in milliseconds. Main thread.
struct RegionHarvestUtils {
  // Returns null unless the building is a finished harvester.
  static const HarvesterConfig* GetHarvesterConfig(const BuildingData* building);

  static std::int32_t GetMaxYield(const BuildingData& building, const HarvesterConfig& config);  // with buffs
  static float GetYield(const BuildingData& building, const HarvesterConfig& config, std::int64_t now);

  // What a harvest takes, in whole units, and what stays behind because it does not fit or is less than one unit.
  // `CalculateYield` throws if the building is not a harvester.
  struct Harvest {
    std::int32_t amount = 0;
    float leftOver = 0;
  };
  static Harvest CalculateYield(std::string_view baseId, std::string_view entityId, std::int64_t now);

  static bool IsStorageFull(const HarvesterConfig& config);
  static bool HasYield(const BuildingData* building, const HarvesterConfig* config);  // true for at least one unit
  static bool CanCollect(const BuildingData& building);  // whether at least one unit fits into the storage
  static std::int64_t GetSecondsUntilFull(const BuildingData& building, const HarvesterConfig& config,
                                          std::int64_t now);
  // Whether the building holds exactly the maximum yield without buffs.
  static bool CollectorIsFull(const BuildingData& building, const HarvesterConfig& config);
  static std::int64_t GetPickReadyTime(const BuildingData* building, const HarvesterConfig* config);
  // Whether the building stands at a fixed position instead of on the grid.
  static bool IsRegionHarvester(const BuildingData& building) { return building.pos == RegionPos(); }
};
