#pragma once

#include <string_view>

// What the rules say of the player's units.
struct LocalUnitUtils {
  static bool IsUnit(std::string_view id);
  // The unit that an item is a shard of; empty when it is none.
  static std::string_view GetShardUnitId(std::string_view itemId);
};
