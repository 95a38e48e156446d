#pragma once

#include <cstdint>
#include <string_view>

struct BaseItem;
struct Item;

// How many of an item the player can keep. A cap from UNCAPPED_VALUE on counts as none. These throw for what is no item
// or has no place in the storage.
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
  static std::int32_t StorageCapForBaseItemName(std::string_view name);  // an item's, or that of what makes one
};
