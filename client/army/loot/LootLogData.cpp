/*
 * Reads harvest and rally log entries from JSON. Each constructor passes the whole object to the
 * base class, then picks its own fields by dotted path below harvestData or rallyData.
 */
#include "client/army/loot/LootLogData.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"

using Hux::Dot;

HarvestLogData::HarvestLogData(const engine::Json& data)
    : LootLogData(data),
      commanderId(Dot::String("harvestData.commanderId", data)),
      commanderLevel(Dot::Integer("harvestData.commanderLevel", data)),
      harvestableId(Dot::String("harvestData.harvestableId", data)),
      harvestableTier(Dot::Integer("harvestData.tier", data)),
      duration(Dot::Integer("harvestData.duration", data)),
      rally(Dot::Bool("harvestData.rally", data)) {}

// Gives, for example, "hero lvl: 5 harvested mine tier: 3".
std::string HarvestLogData::ToString() const {
  return fmt::format("{} lvl: {} harvested {} tier: {}", commanderId, commanderLevel, harvestableId, harvestableTier);
}

RallyLogData::RallyLogData(const engine::Json& data)
    : LootLogData(data),
      enemyAid(Dot::Long("rallyData.enemyAid", data)),
      won(Dot::Bool("rallyData.won", data)),
      healthBackId(Dot::String("rallyData.healthBackId", data)) {}
