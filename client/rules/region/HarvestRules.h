#pragma once

#include <cstdint>

#include "client/rules/PlayerFacts.h"

struct BuildingConfig;
struct HarvesterConfig;

// What the harvesters of a home base have gathered: what was left uncollected the last time, and what has grown since.
// Times are in milliseconds.
struct HarvestRules {
  static const HarvesterConfig* ConfigOf(const BuildingConfig& building);  // null unless one is built there
  static std::int32_t MaxYield(const BuildingConfig& building, const HarvesterConfig& config, const PlayerFacts& player,
                               std::int64_t now);
  static float Yield(const BuildingConfig& building, const HarvesterConfig& config, float uncollected,
                     std::int64_t lastHarvestTime, const PlayerFacts& player, std::int64_t now);

  // What is taken, in whole units, and what stays because it does not fit or is less than one.
  struct Harvest {
    std::int32_t amount = 0;
    float leftOver = 0;
  };
  static Harvest Take(const BuildingConfig& building, const HarvesterConfig& config, float uncollected,
                      std::int64_t lastHarvestTime, const PlayerFacts& player, std::int64_t now);
};
