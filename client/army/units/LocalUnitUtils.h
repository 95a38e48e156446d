#pragma once

#include <optional>
#include <string_view>

#include "client/rules/data/RedeemerObject.h"

// What the rules say of the player's units.
struct LocalUnitUtils {
  static bool IsUnit(std::string_view id);
  // The unit that an item is a shard of; empty when it is none.
  static std::string_view GetShardUnitId(std::string_view itemId);
  // The shards that it takes. None where the player has the unit already, or has not yet, or it has its last rank.
  static std::optional<RedeemerObject> GetShardCostForUnlock(std::string_view unitId);
  static std::optional<RedeemerObject> GetShardCostForUpgrade(std::string_view unitId);
};
