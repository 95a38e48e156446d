#include "client/region/data/StorageUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CraftRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Enum.h"

std::int32_t StorageUtils::UNCAPPED_VALUE() {
  return BalanceDataFacade::Instance().global_values().InventoryUncappedThreshold;
}

std::int32_t StorageUtils::GetUnbuffedStorageCapForItem(const Item* item) {
  if (!item) throw std::invalid_argument("itemConfig is null. Why would you pass in null itemConfig?");
  const StorageConfig* storage = RulesFacade::Instance().GetStorageConfigForType(item->type);
  const auto rarity = static_cast<std::size_t>(item->rarity);
  if (!storage || rarity >= storage->byRarity.size()) {
    throw std::invalid_argument(
        fmt::format("Error: StorageUtils::GetUnbuffedStorageCapForItem no storageConfig for itemType={}",
                    engine::EnumName(item->type)));
  }
  return storage->byRarity[rarity].max;
}

std::int32_t StorageUtils::StorageCapForItem(const Item* item) {
  const std::int32_t cap = GetUnbuffedStorageCapForItem(item);
  return BuffUtils::GetBuffedAmount("playerStat", {}, engine::EnumName(item->type), engine::EnumName(item->rarity),
                                    cap);
}

std::int32_t StorageUtils::StorageCapForItem(std::string_view itemId) {
  return StorageCapForItem(WorldRulesFacade::Instance().GetItemConfig(itemId));
}

std::int32_t StorageUtils::GetStorageRemaining(const Item* item) {
  const std::int32_t cap = StorageCapForItem(item);
  return std::max(0, cap - std::max(0, LocalPlayerUtils::GetInventoryCount(item->id)));
}

std::int32_t StorageUtils::GetStorageRemaining(std::string_view itemId) {
  return GetStorageRemaining(WorldRulesFacade::Instance().GetItemConfig(itemId));
}

std::int32_t StorageUtils::StorageCapForBaseItem(const BaseItem* baseItem) {
  if (!baseItem) throw std::invalid_argument("Error, null baseItem specified!");
  if (const auto* item = dynamic_cast<const Item*>(baseItem)) return StorageCapForItem(item);
  throw std::invalid_argument(fmt::format("No StorageConfig for itemId = {}", baseItem->id));
}

std::int32_t StorageUtils::StorageCapForBaseItemName(std::string_view name) {
  const RulesFacade& rules = RulesFacade::Instance();
  const Item* item = rules.GetItemConfig(name);
  const CraftRecipe* recipe = item ? nullptr : rules.GetCraftRecipeConfig(name);
  if (recipe) item = rules.GetItemConfig(recipe->result.data);
  if (item) return StorageCapForItem(item);
  throw std::invalid_argument(fmt::format("Error, baseItem with name={} not found in config!", name));
}
