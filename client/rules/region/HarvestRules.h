#pragma once

#include <cstdint>

#include "client/rules/PlayerFacts.h"

struct BuildingConfig;
struct HarvesterConfig;

// What the harvesters of a home base have gathered: the remainder of the last collection, plus what was added since.
// Times are in milliseconds.
struct HarvestRules {
  static const HarvesterConfig* ConfigOf(const BuildingConfig& building);  // null unless it is a finished harvester
  static std::int32_t MaxYield(const BuildingConfig& building, const HarvesterConfig& config, const PlayerFacts& player,
                               std::int64_t now);
  static float Yield(const BuildingConfig& building, const HarvesterConfig& config, float uncollected,
                     std::int64_t lastHarvestTime, const PlayerFacts& player, std::int64_t now);

  // What a collection takes, in whole units, and what it leaves behind: fractions, and units for which the storage has
  // no room.
  struct Harvest {
    std::int32_t amount = 0;
    float leftOver = 0;
  };
  static Harvest CalculateHarvest(const BuildingConfig& building, const HarvesterConfig& config, float uncollected,
                                  std::int64_t lastHarvestTime, const PlayerFacts& player, std::int64_t now);
};
