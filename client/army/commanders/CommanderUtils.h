#pragma once

#include <string_view>

// What the rules say of the player's commanders.
struct CommanderUtils {
  static bool IsCommander(std::string_view id);
  // The commander that an item is a shard of; empty when it is none.
  static std::string_view GetShardCommanderId(std::string_view itemId);
};
