#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "client/rules/data/RedeemerObject.h"

// What the rules say of the player's commanders.
struct CommanderUtils {
  static bool IsCommander(std::string_view id);
  // The commander that an item is a shard of; empty when it is none.
  static std::string_view GetShardCommanderId(std::string_view itemId);
  // The shards that it takes. None where the player has the commander already, or has not yet, or he has his last rank.
  static std::optional<RedeemerObject> GetShardCostForUnlock(std::string_view commanderId);
  static std::optional<RedeemerObject> GetShardCostForUpgrade(std::string_view commanderId);
  // Of a class. Empty: none, as the player cannot unlock any yet.
  static std::string GetCommanderClosestToUnlock(std::string_view /*classId*/) { return {}; }
};
