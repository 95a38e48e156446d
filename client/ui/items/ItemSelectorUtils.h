#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/items/BasicISDP.h"

class ItemSelectorPopup;
namespace WorldShared {
struct EntityData;
}
namespace toolkit {
class Grid;
}

// Helpers shared by the item selector and its data providers.
struct ItemSelectorUtils {
  using Items = std::vector<const Item*>;
  using Cards = BasicISDP::Cards;
  using ItemFilter = Hux::Function<bool, const ConsumableConfigData&>;

  // ---- Valid items
  static bool IsValid(const Item& item);       // the player owns the item, or can buy or request it
  static bool IsBuyThrough(const Item& item);  // the item stands for finishing everything immediately
  static Items GetAllValidItems(const ItemFilter& shouldInclude);
  // Whether any valid item with one of these methods can be used on `entity`. Throws for harvest items if `entity`, the
  // harvesting army, is null.
  static bool AnyValidConsumables(const WorldShared::EntityData* entity, std::span<const std::string_view> methods);
  // Whether the item of `config` can be used on `entity`. Throws like AnyValidConsumables.
  static bool ConsumableValidForUse(const WorldShared::EntityData* entity, const ConsumableConfigData& config);
  static std::int64_t SkippedMS(const Item& item, std::int64_t leftMS);  // time that using the item skips
  // Compares by method, then value, then duration; negative if `a` comes first.
  static std::int32_t SortConsumableItems(const Item& a, const Item& b);

  // Sorts the items, puts the one for finishing immediately (if any) first, and creates their cards in this order.
  static Cards InitInventory(toolkit::Grid& grid, Items& validItems, const Hux::Function<bool, const Item&>& canUse,
                             std::string_view prefabPath, ItemSelectorPopup& popup);

  // ---- Initial selection
  // Returns the index of the owned item with the largest value up to `compare`, the value needed; -1: none.
  static std::int32_t GetAutoSelectIndex(const Cards& cards, float compare);
  // Returns the index of the owned item with the largest value below `compare`. If there is none, returns the index of
  // the owned item with the smallest value; -1: none is owned.
  static std::int32_t GetAutoSelectIndex2(const Cards& cards, float compare);
  // Adds up the values of the owned items in order, and returns the index at which the sum reaches `compare`. If it
  // never does, returns the index of the last owned item; -1: none is owned.
  static std::int32_t GetAutoSelectIndex_backup(const Cards& cards, float compare);
  static std::int32_t GetAutoSelectIndexGreatestOwnedValue(const Cards& cards);  // -1: none

  // Adds a header above the cards: ItemSelectorUtils::AddHeader<ItemSelectorSingleProgress>(parent).
  template <class Header>
  static Header* AddHeader(engine::SceneObject& popup) {
    return AddHeader(popup, Header::GetPrefab())->template Get<Header>();
  }
  static engine::SceneObject* AddHeader(engine::SceneObject& popup, engine::SceneObject* prefab);
};
