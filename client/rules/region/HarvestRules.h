#pragma once

#include <cstdint>

#include "client/rules/PlayerFacts.h"

struct BuildingConfig;
struct HarvesterConfig;

// What the harvesters of a home base have gathered: the rest of the last collection, and what was added since. Times
// are in milliseconds.
struct HarvestRules {
  static const HarvesterConfig* ConfigOf(const BuildingConfig& building);  // null unless it is a finished harvester
  static std::int32_t MaxYield(const BuildingConfig& building, const HarvesterConfig& config, const PlayerFacts& player,
                               std::int64_t now);
  static float Yield(const BuildingConfig& building, const HarvesterConfig& config, float uncollected,
                     std::int64_t lastHarvestTime, const PlayerFacts& player, std::int64_t now);

  // The collected amount in whole units, and the rest that stays: what does not fit into the storage, and fractions.
  struct Harvest {
    std::int32_t amount = 0;
    float leftOver = 0;
  };
  static Harvest Take(const BuildingConfig& building, const HarvesterConfig& config, float uncollected,
                      std::int64_t lastHarvestTime, const PlayerFacts& player, std::int64_t now);
};
