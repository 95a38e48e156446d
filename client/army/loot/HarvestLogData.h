/*
 * Reads one harvest from the JSON of a log entry and can describe it in a line of text.
 */
#pragma once

#include <fmt/format.h>

#include <cstdint>
#include <string>

#include "client/army/loot/LootLogData.h"
#include "client/core/data/Dot.h"

// A harvest in the player's log.
class HarvestLogData : public LootLogData {
 public:
  // The base class gets the same JSON for its own part, while the fields here come from the nested
  // harvestData object by dotted path. Members are set in the order they are declared, so keep
  // both orders alike.
  explicit HarvestLogData(const engine::Json& data)
      : LootLogData(data),
        commanderId(Hux::Dot::String("harvestData.commanderId", data)),
        commanderLevel(Hux::Dot::Integer("harvestData.commanderLevel", data)),
        harvestableId(Hux::Dot::String("harvestData.harvestableId", data)),
        harvestableTier(Hux::Dot::Integer("harvestData.tier", data)),
        duration(Hux::Dot::Integer("harvestData.duration", data)),
        rally(Hux::Dot::Bool("harvestData.rally", data)) {}

  std::string commanderId;
  std::int32_t commanderLevel;
  std::string harvestableId;
  std::int32_t harvestableTier;
  std::int32_t duration;  // milliseconds
  bool rally;

  std::string ToString() const {
    return fmt::format("{} lvl: {} harvested {} tier: {}", commanderId, commanderLevel, harvestableId, harvestableTier);
  }
};
