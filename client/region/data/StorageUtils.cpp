/*
 * Answers how much of an item the player can hold and how much still fits. The overloads that take
 * an id or a name find the config first and end in those that take an item, which ask StorageRules
 * with the player's facts and the current time.
 */
#include "client/region/data/StorageUtils.h"

#include <fmt/format.h>

#include <stdexcept>

#include "client/core/runtime/Time.h"
#include "client/economy/crafting/LocalRecipeUtils.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/goods/StorageRules.h"
#include "client/session/LocalPlayerFacts.h"

// Read from the balance data on each call, so do not keep the value as a constant.
std::int32_t StorageUtils::UNCAPPED_VALUE() {
  return BalanceDataFacade::Instance().global_values().InventoryUncappedThreshold;
}

std::int32_t StorageUtils::GetUnbuffedStorageCapForItem(const Item* item) { return StorageRules::UnbuffedCapOf(item); }

std::int32_t StorageUtils::StorageCapForItem(const Item* item) {
  // Depends on the current time, so the cap can change between two calls without any change to the
  // items.
  return StorageRules::CapOf(item, LocalPlayer(), Hux::Time::NowMS());
}

std::int32_t StorageUtils::StorageCapForItem(std::string_view itemId) {
  return StorageCapForItem(WorldRulesFacade::Instance().GetItemConfig(itemId));
}

std::int32_t StorageUtils::GetStorageRemaining(const Item* item) {
  return StorageRules::RoomFor(item, LocalPlayer(), Hux::Time::NowMS());
}

std::int32_t StorageUtils::GetStorageRemaining(std::string_view itemId) {
  return GetStorageRemaining(WorldRulesFacade::Instance().GetItemConfig(itemId));
}

std::int32_t StorageUtils::StorageCapForBaseItem(const BaseItem* baseItem) {
  if (!baseItem) throw std::invalid_argument("Error, null baseItem specified!");
  // Only an Item has a cap. Another kind of BaseItem passes the null check but fails this cast and
  // throws below.
  if (const auto* item = dynamic_cast<const Item*>(baseItem)) return StorageCapForItem(item);
  throw std::invalid_argument(fmt::format("No StorageConfig for itemId = {}", baseItem->id));
}

std::int32_t StorageUtils::StorageCapForBaseItemName(std::string_view name) {
  // A name that is not found throws here, with the name in the message, before the null check in
  // StorageCapForBaseItem could hide it.
  if (const BaseItem* craft = LocalRecipeUtils::GetCraft(name)) return StorageCapForBaseItem(craft);
  throw std::invalid_argument(fmt::format("Error, baseItem with name={} not found in config!", name));
}
