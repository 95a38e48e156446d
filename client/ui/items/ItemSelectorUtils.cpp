/*
 * Finds the consumables that a popup can offer, builds their cards and suggests which one to
 * select first. GetAllValidItems filters the configured items; InitInventory takes such a list,
 * reorders it in place and creates the cards in the same order, so one index fits both. The
 * GetAutoSelectIndex functions return such an index, or -1 if no card qualifies, and count only
 * cards whose item the player owns. They work on the order that InitInventory sets up, in which
 * values ascend among items with the same first method.
 */
#include "client/ui/items/ItemSelectorUtils.h"

#include <algorithm>
#include <stdexcept>
#include <tuple>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/world/EntityData.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/ItemSelectorCard.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/UIHelper.h"
#include "toolkit/layout/Grid.h"

// ---- Valid items

bool ItemSelectorUtils::IsValid(const Item& item) {
  // An item with none in stock still counts if it can be bought or requested.
  return item.isBuyable || item.isRequestable || LocalItemUtils::GetItemCount(item.id) > 0;
}

bool ItemSelectorUtils::IsBuyThrough(const Item& item) { return LocalItemUtils::HasAttribute(item, "buythrough"); }

static bool IsForPlayer(const Item& item) {
  return item.type == Item::ItemType::Consumable &&
         (item.faction == LocalPlayerUtils::Faction() || item.faction == LocalItemUtils::FACTION_ALL);
}

ItemSelectorUtils::Items ItemSelectorUtils::GetAllValidItems(const ItemFilter& shouldInclude) {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  Items valid;
  for (const Item* item : rules.GetAllItemConfigs()) {
    if (!IsForPlayer(*item) || !IsValid(*item)) continue;
    const ConsumableConfigData* config = rules.GetConsumableConfigData(item->id);
    // Items without a consumable config are left out, so the filter can take a reference.
    if (config && shouldInclude(*config)) valid.push_back(item);
  }
  return valid;
}

// Stops at the first match. The entity may be null only if no matching consumable needs harvest
// data, because ConsumableValidForUse throws in that case.
bool ItemSelectorUtils::AnyValidConsumables(const WorldShared::EntityData* entity,
                                            std::span<const std::string_view> methods) {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  return std::ranges::any_of(rules.GetAllItemConfigs(), [&](const Item* item) {
    if (!IsForPlayer(*item) || !IsValid(*item)) return false;
    const ConsumableConfigData* config = rules.GetConsumableConfigData(item->id);
    return config && config->Intersects(methods) && ConsumableValidForUse(entity, *config);
  });
}

bool ItemSelectorUtils::ConsumableValidForUse(const WorldShared::EntityData* entity,
                                              const ConsumableConfigData& config) {
  // Only the two harvest methods depend on the entity; for others it isn't looked at and may be
  // null.
  if (!config.Contains(LocalItemUtils::METHOD_HARVEST_SPEED) && !config.Contains(LocalItemUtils::METHOD_HARVEST_CRIT)) {
    return true;
  }
  if (!entity) throw std::invalid_argument("EntityData needed for consumable=" + config.id);
  return entity->harvestData.has_value();
}

std::int64_t ItemSelectorUtils::SkippedMS(const Item& item, std::int64_t leftMS) {
  // Buying through skips exactly what is left. Other items return their full configured time,
  // which may exceed leftMS.
  if (IsBuyThrough(item)) return leftMS;
  const ConsumableConfigData* config = WorldRulesFacade::Instance().GetConsumableConfigData(item.id);
  return config ? config->SkippedMS() : 0;
}

// ---- The cards

std::int32_t ItemSelectorUtils::SortConsumableItems(const Item& a, const Item& b) {
  const auto rank = [](const Item& item) {
    const ConsumableConfigData* config = WorldRulesFacade::Instance().GetConsumableConfigData(item.id);
    const bool hasMethod = config && !config->Methods().empty();
    // Tuples compare from left to right: first method, then value, then duration. Items without a
    // config get an empty method and zeros, so they sort ahead of those with a method. The views
    // point into the configs, which outlive the comparison.
    return std::tuple(hasMethod ? config->Methods().front() : std::string_view(), config ? config->dataValue : 0,
                      config ? config->duration : 0);
  };
  const auto first = rank(a);
  const auto second = rank(b);
  if (first < second) return -1;
  return second < first ? 1 : 0;
}

ItemSelectorUtils::Cards ItemSelectorUtils::InitInventory(toolkit::Grid& grid, Items& validItems,
                                                          const Hux::Function<bool, const Item&>& canUse,
                                                          std::string_view prefabPath, ItemSelectorPopup& popup) {
  const std::string& buyThroughId = BalanceDataFacade::Instance().global_values().ItemSelectorBuyThroughItem;
  // Removed before sorting and put back at the front below, so it can't appear twice or land among
  // the ordinary items.
  std::erase_if(validItems, [&](const Item* item) { return item->id == buyThroughId; });
  std::ranges::stable_sort(validItems, [](const Item* a, const Item* b) { return SortConsumableItems(*a, *b) < 0; });
  // Only the first item after sorting decides whether buying through is offered; an empty list
  // gets no such card.
  if (!validItems.empty() && validItems.front()->isBuyable && popup.IncludeBuyThroughIfBuyable()) {
    const Item* buyThroughItem = WorldRulesFacade::Instance().GetItemConfig(buyThroughId);
    if (buyThroughItem) validItems.insert(validItems.begin(), buyThroughItem);
  }

  engine::SceneObject* prefab = BundleManager::Load(prefabPath);
  UIHelper::DestroyChildren(&grid.Owner());
  Cards cards;
  for (const Item* item : validItems) {
    auto* card = UIHelper::AddChild(&grid.Owner(), prefab)->Get<ItemSelectorCard>();
    card->IsEnabled = canUse(*item);
    card->IsBuyThrough = item->id == buyThroughId;
    // The index is the number of cards made so far, which is also the item's position in
    // validItems. Both flags are set beforehand, so Initialize can already read them.
    card->Initialize(static_cast<std::int32_t>(cards.size()), *item, popup);
    cards.emplace_back(card);
  }
  // Affects only the layout on screen; the returned cards keep the order of validItems.
  grid.onCustomSort = [](const engine::SceneObject& a, const engine::SceneObject& b) {
    return ItemSelectorCard::CompareTo(*a.Get<ItemSelectorCard>(), *b.Get<ItemSelectorCard>()) < 0;
  };
  grid.Reposition();
  return cards;
}

engine::SceneObject* ItemSelectorUtils::AddHeader(engine::SceneObject& popup, engine::SceneObject* prefab) {
  return UIHelper::AddChild(Hux::Util::GetObjectExactMatch(&popup, "ProgressAnchor"), prefab);
}

// ---- Initial selection

static std::int32_t CountOf(const ItemSelectorCard& card) {
  // Counting the buy-through card as 0 keeps it from being selected automatically.
  return card.IsBuyThrough ? 0 : LocalPlayerUtils::GetInventoryCount(card.Item().id);
}

// Picks the last owned card before the first owned one whose value exceeds compare. With owned
// values 5, 10 and 60 and compare 30, that is the 10. If the first owned card is already above
// compare, the result is -1.
std::int32_t ItemSelectorUtils::GetAutoSelectIndex(const Cards& cards, float compare) {
  std::int32_t bestIndex = -1;
  for (std::size_t i = 0; i < cards.size(); ++i) {
    const ConsumableConfigData* config = cards[i]->ConsumableConfig();
    if (CountOf(*cards[i]) < 1) continue;
    if (config && config->dataValue > compare) break;
    bestIndex = static_cast<std::int32_t>(i);
  }
  return bestIndex;
}

// Walks back from the end to the first owned card below compare, or else settles for the earliest
// owned one. With owned values 5, 10 and 60, compare 30 gives the 10, while compare 3 gives the 5,
// where GetAutoSelectIndex would give -1.
std::int32_t ItemSelectorUtils::GetAutoSelectIndex2(const Cards& cards, float compare) {
  std::int32_t selectedIndex = -1;
  for (std::size_t i = cards.size(); i-- > 0;) {
    const ConsumableConfigData* config = cards[i]->ConsumableConfig();
    if (!config || CountOf(*cards[i]) < 1) continue;
    selectedIndex = static_cast<std::int32_t>(i);
    if (config->dataValue < compare) break;
  }
  return selectedIndex;
}

// Adds up whole stacks until they cover compare and returns the card that got there. Three items
// of 5 and two of 10 give 15, then 35, so compare 30 selects the second card. If everything owned
// falls short, the last owned card is returned.
std::int32_t ItemSelectorUtils::GetAutoSelectIndex_backup(const Cards& cards, float compare) {
  std::int32_t lastIndex = -1;
  float total = 0;
  for (std::size_t i = 0; i < cards.size(); ++i) {
    const std::int32_t count = CountOf(*cards[i]);
    if (count < 1) continue;
    lastIndex = static_cast<std::int32_t>(i);
    const ConsumableConfigData* config = cards[i]->ConsumableConfig();
    if (!config) continue;
    total += static_cast<float>(config->dataValue) * static_cast<float>(count);
    if (total >= compare) break;
  }
  return lastIndex;
}

std::int32_t ItemSelectorUtils::GetAutoSelectIndexGreatestOwnedValue(const Cards& cards) {
  const auto lastOwned =
      std::find_if(cards.rbegin(), cards.rend(), [](const auto& card) { return CountOf(*card) > 0; });
  // The distance to rend is the forward index plus one: if index 2 is the last owned, it is 3,
  // giving 2. With nothing owned it is 0, giving -1.
  return static_cast<std::int32_t>(cards.rend() - lastOwned) - 1;
}
