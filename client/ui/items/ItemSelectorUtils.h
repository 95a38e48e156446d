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

// What the item selector and those who feed it share.
struct ItemSelectorUtils {
  using Items = std::vector<const Item*>;
  using Cards = BasicISDP::Cards;
  using ItemFilter = Hux::Function<bool, const ConsumableConfigData&>;

  // ---- Which items can be listed
  static bool IsValid(const Item& item);       // the player has it, or can get it
  static bool IsBuyThrough(const Item& item);  // it stands for finishing everything at once
  static Items GetAllValidItems(const ItemFilter& shouldInclude);
  // Whether one of them has one of these uses. Without an army harvests cannot be hurried: such items then throw.
  static bool AnyValidConsumables(const WorldShared::EntityData* entity, std::span<const std::string_view> methods);
  static bool ConsumableValidForUse(const WorldShared::EntityData* entity, const ConsumableConfigData& config);
  static std::int64_t SkippedMS(const Item& item, std::int64_t leftMS);  // of what is left, by using the item
  // By use, then value, then duration: below 0 when `a` comes first.
  static std::int32_t SortConsumableItems(const Item& a, const Item& b);

  // Brings the items into the order of their cards, with the one for finishing at once first where there is one.
  static Cards InitInventory(toolkit::Grid& grid, Items& validItems, const Hux::Function<bool, const Item&>& canUse,
                             std::string_view prefabPath, ItemSelectorPopup& popup);

  // ---- Which card is selected first, of those whose items the player has; -1: none. `compare` is how much is needed.
  static std::int32_t GetAutoSelectIndex(const Cards& cards, float compare);   // the most that is not too much
  static std::int32_t GetAutoSelectIndex2(const Cards& cards, float compare);  // the same, or else the least
  static std::int32_t GetAutoSelectIndex_backup(const Cards& cards, float compare);  // where all up to it are enough
  static std::int32_t GetAutoSelectIndexGreatestOwnedValue(const Cards& cards);

  // Puts a header where the popup has room for it: ItemSelectorUtils::AddHeader<ItemSelectorSingleProgress>(parent).
  template <class Header>
  static Header* AddHeader(engine::SceneObject& popup) {
    return AddHeader(popup, Header::GetPrefab())->template Get<Header>();
  }
  static engine::SceneObject* AddHeader(engine::SceneObject& popup, engine::SceneObject* prefab);
};
