#pragma once

#include <cstdint>
#include <string_view>

struct BaseItem;
struct Item;

// How many of an item the player can store. A cap of UNCAPPED_VALUE or more means unlimited. Lookups throw for unknown
// items and for items that are not stored.
struct StorageUtils {
  static std::int32_t UNCAPPED_VALUE();

  static std::int32_t GetUnbuffedStorageCapForItem(const Item* item);
  static std::int32_t StorageCapForItem(const Item* item);  // with the player's buffs
  static std::int32_t StorageCapForItem(std::string_view itemId);
  static std::int32_t GetMaxStorage(const Item* item) { return StorageCapForItem(item); }
  static std::int32_t GetMaxStorage(std::string_view itemId) { return StorageCapForItem(itemId); }
  static std::int32_t GetStorageRemaining(const Item* item);
  static std::int32_t GetStorageRemaining(std::string_view itemId);
  static std::int32_t StorageCapForBaseItem(const BaseItem* baseItem);
  static std::int32_t StorageCapForBaseItemName(std::string_view name);  // `name`: an item, or a recipe that makes one
};
