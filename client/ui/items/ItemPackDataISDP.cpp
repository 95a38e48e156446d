/*
 * Drives an item selector in which the player opens packs to reach a required amount of goods. The
 * popup asks it which packs to list, reports selections and uses, and polls WantsParentClose().
 * Selecting a card renews m_addAmount and an inventory change renews m_haveAmount; both then
 * refresh the progress header, which reads the two values back through OnProgress(). InitUI() has
 * to run before either event, because it creates that header, and Teardown() ends the inventory
 * subscription.
 */
#include "client/ui/items/ItemPackDataISDP.h"

#include <algorithm>

#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/session/NoxInventoryListener.h"
#include "client/ui/items/ItemSelectorCard.h"
#include "client/ui/items/ItemSelectorUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"

// Sums in double and converts once at the end, so large amounts stop at the int32 limit: two
// contents of 2,000,000,000 each give 2,147,483,647. A pack without contents gives 0.
static std::int32_t SumContents(const Item& pack, const auto& amountOf) {
  double sum = 0;
  for (const RedeemerObject& content : pack.packRedeemers) sum += static_cast<double>(amountOf(content));
  return engine::Saturate<std::int32_t>(sum);
}
// Different goods add up to one number: 30 of one content and 20 of another count as 50.
std::int32_t ItemPackDataISDP::GetHaveAmount(const Item& pack) {
  return SumContents(pack, [](const RedeemerObject& content) { return LocalItemUtils::GetItemCount(content.data); });
}
std::int32_t ItemPackDataISDP::GetAddAmount(const Item& pack) {
  return SumContents(pack, [](const RedeemerObject& content) { return content.quantity; });
}

// Keeps the address of the item, which must therefore outlive this provider. Members are
// initialized in the order of their declaration, so m_haveAmount has to stay declared before
// m_enteredWithSufficientAmount, which reads it. A required amount of 0 counts as sufficient.
ItemPackDataISDP::ItemPackDataISDP(const Item& item, std::int32_t requiredAmount,
                                   const Hux::Action<const Item&>& onSelected)
    : BasicISDP(&item),
      m_item(&item),
      m_requiredAmount(requiredAmount),
      m_haveAmount(GetHaveAmount(item)),
      m_addAmount(GetAddAmount(item)),
      m_enteredWithSufficientAmount(requiredAmount == 0 || m_haveAmount >= requiredAmount),
      onSelected(onSelected) {}

void ItemPackDataISDP::InitUI(engine::SceneObject& parent) {
  WYL::NoxInventoryListener::OnInventoryChange += {this, &ItemPackDataISDP::OnInventoryChanged};
  // The header is created even when no amount is required and is just hidden below, so the other
  // methods can refresh it without a check.
  m_progress = ItemSelectorUtils::AddHeader<ItemPackSelectorProgress>(parent);
  m_progress->InitUI("ID_USE_ITEM_PACK_TITLE", "ID_USE_ITEM_PACK_INFO",
                     m_item->packRedeemers.empty() ? std::string() : m_item->packRedeemers.front().data,
                     {this, &ItemPackDataISDP::OnProgress});
  m_progress->RefreshUI();
  m_progress->SetActive(m_requiredAmount > 0);
}

void ItemPackDataISDP::Teardown() {
  WYL::NoxInventoryListener::OnInventoryChange -= {this, &ItemPackDataISDP::OnInventoryChanged};
  onSelected = nullptr;
}

// Players who had the required amount from the start only want to open packs, so reaching it does not close the popup.
bool ItemPackDataISDP::WantsParentClose() {
  const auto isOwned = [](const Item* pack) { return LocalItemUtils::GetItemCount(pack->id) > 0; };
  // Until the popup has passed its list of items, the selected pack alone decides.
  if (!m_validItems) return !isOwned(m_item);
  // With 50 required, a player who came with 20 leaves on reaching 50; one who came with 60 stays
  // until none of the listed packs is owned.
  if (!m_enteredWithSufficientAmount && m_haveAmount >= m_requiredAmount) return true;
  return std::ranges::none_of(*m_validItems, isOwned);
}

// ---- The packs

bool ItemPackDataISDP::ShouldIncludeItem(const ConsumableConfigData& config) const {
  const Item* item = WorldRulesFacade::Instance().GetItemConfig(config.id);
  if (!item || item->packRedeemers.empty()) return config.id == m_item->id;
  // Compares the goods and ignores their quantities. If the selected pack holds A and B, a pack
  // with only A is listed, and one with A and C is not.
  return std::ranges::all_of(item->packRedeemers, [this](const RedeemerObject& content) {
    return engine::Contains(m_item->packRedeemers, content.data, &RedeemerObject::data);
  });
}

bool ItemPackDataISDP::CanUse(const Item& item) const { return LocalItemUtils::GetItemCount(item.id) > 0; }

// Finds the card of the current pack. On a negative index the popup chooses a card by itself.
std::int32_t ItemPackDataISDP::GetAutoSelectIndex(const Cards& cards) {
  return engine::IndexOf(cards, m_item->id, [](const auto& card) -> std::string_view { return card->Item().id; });
}

void ItemPackDataISDP::OnCardSelected(const Item& item) {
  m_item = &item;
  m_addAmount = GetAddAmount(item);
  m_progress->RefreshUI();
}

void ItemPackDataISDP::OnSelected(const Item& item, bool) {
  // Ownership is checked again here, because the count may have changed since the card was drawn.
  if (onSelected && CanUse(item)) onSelected(item);
}

// ---- Progress

void ItemPackDataISDP::OnInventoryChanged(std::string_view, std::int32_t) {
  // The event's arguments are not needed: the contents are recounted whatever item has changed.
  m_haveAmount = GetHaveAmount(*m_item);
  m_progress->RefreshUI();
}

bool ItemPackDataISDP::OnProgress(ItemPackSelectorProgress::Progress& progress) {
  // Returns 0 when nothing is required, which avoids a division by zero.
  const auto fraction = [this](double amount) {
    return m_requiredAmount > 0 ? static_cast<float>(amount / m_requiredAmount) : 0;
  };
  progress.CurrentAmount = std::to_string(m_haveAmount);
  progress.CurrentMax = std::to_string(m_requiredAmount);
  progress.CurrentPercent = fraction(m_haveAmount);
  // Added as double, since the sum of two int32 values could overflow. With 30 of 120 and a pack
  // that adds 60, the current fraction is 0.25 and the next one 0.75.
  progress.NextPercent = fraction(static_cast<double>(m_haveAmount) + m_addAmount);
  progress.Info = m_item->FlavorName();
  return true;
}
