#pragma once

#include <cstdint>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/items/BasicISDP.h"
#include "client/ui/items/ItemPackSelectorProgress.h"

// Packs with the same contents as one that the player chose, or a part of them; they are opened one by one. With
// `requiredAmount` it shows how far they help, and is done when that much is there.
class ItemPackDataISDP : public BasicISDP {
 public:
  ItemPackDataISDP(const Item& item, std::int32_t requiredAmount, const Hux::Action<const Item&>& onSelected);

  static std::int32_t GetHaveAmount(const Item& pack);  // of its contents
  static std::int32_t GetAddAmount(const Item& pack);   // that is in it

  std::string title() const override { return "ID_ITEM_SELECTOR_PACK_TITLE"; }
  std::string button() const override { return "ID_ITEM_SELECTOR_GENERIC_PACK_USE"; }
  void InitUI(engine::SceneObject& parent) override;
  bool WantsParentClose() override;
  bool CanUse(const Item& item) const override;
  void OnCardSelected(const Item& item) override;
  void Teardown() override;
  std::int32_t GetAutoSelectIndex(const Cards& cards) override;
  bool IncludeBuyThroughIfBuyable() const override { return false; }
  void OnValidItemsCollected(const std::vector<const Item*>& validItems) override;
  void OnSelected(const Item& item, bool needsBuy) override;
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;

  void OnInventoryChanged(std::string_view itemId, std::int32_t quantity);
  bool OnProgress(ItemPackSelectorProgress::Progress& progress);

 private:
  const Item* m_item;  // the one of the selected card; null when it is over
  std::int32_t m_requiredAmount, m_haveAmount, m_addAmount;
  bool m_enteredWithSufficientAmount;  // then reaching the amount is no reason to close
  Hux::Action<const Item&> onSelected;
  engine::Ref<ItemPackSelectorProgress> m_progress;
  const std::vector<const Item*>* m_validItems = nullptr;  // the popup's own list
};
