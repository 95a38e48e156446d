#pragma once

#include <cstdint>

#include "client/rules/PlayerFacts.h"

struct Item;

// How many of an item a player can store. Throws if the item is null or its type cannot be stored.
struct StorageRules {
  static std::int32_t UnbuffedCapOf(const Item* item);
  static std::int32_t CapOf(const Item* item, const PlayerFacts& player, std::int64_t now);
  static std::int32_t RoomFor(const Item* item, const PlayerFacts& player, std::int64_t now);
};
