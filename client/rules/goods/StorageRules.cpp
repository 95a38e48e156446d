/*
 * Works out storage limits in layers: the cap that the rules give for a type and rarity, that cap
 * with the player's buffs applied, and the room left after what the player already owns.
 */
#include "client/rules/goods/StorageRules.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/goods/BuffRules.h"
#include "engine/core/Enum.h"

std::int32_t StorageRules::UnbuffedCapOf(const Item* item) {
  if (!item) throw std::invalid_argument("itemConfig is null. Why would you pass in null itemConfig?");
  const StorageConfig* storage = RulesFacade::Instance().GetStorageConfigForType(item->type);
  // A negative rarity turns into a huge unsigned number here, so the size comparison below rejects
  // it as well.
  const auto rarity = static_cast<std::size_t>(item->rarity);
  if (!storage || rarity >= storage->byRarity.size()) {
    throw std::invalid_argument(
        fmt::format("Error: StorageUtils::GetUnbuffedStorageCapForItem no storageConfig for itemType={}",
                    engine::EnumName(item->type)));
  }
  return storage->byRarity[rarity].max;
}

std::int32_t StorageRules::CapOf(const Item* item, const PlayerFacts& player, std::int64_t now) {
  // Must come first: it throws on a null item before item->type is read below.
  const std::int32_t cap = UnbuffedCapOf(item);
  return BuffRules::GetBuffedAmount(player, "playerStat", {}, engine::EnumName(item->type),
                                    engine::EnumName(item->rarity), cap, now);
}

std::int32_t StorageRules::RoomFor(const Item* item, const PlayerFacts& player, std::int64_t now) {
  // The result lies between 0 and the cap, so the cast back is lossless. With a cap of 100, owning
  // 130 leaves 0, and a count of -5 is treated as 0 and leaves 100.
  const std::int64_t cap = CapOf(item, player, now);
  const std::int64_t owned = std::max<std::int64_t>(0, player.CountOf(item->id));
  return static_cast<std::int32_t>(std::max<std::int64_t>(0, cap - owned));
}
