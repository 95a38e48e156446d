#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/items/BasicISDP.h"
#include "client/ui/items/ItemPackSelectorProgress.h"

// Lets the player open packs one by one: `item`, and packs that contain no other goods than `item` does. With
// `requiredAmount`, shows the progress toward that amount and closes when it is reached.
class ItemPackDataISDP : public BasicISDP {
 public:
  ItemPackDataISDP(const Item& item, std::int32_t requiredAmount, const Hux::Action<const Item&>& onSelected);

  static std::int32_t GetHaveAmount(const Item& pack);  // how much of the pack's contents the player owns
  static std::int32_t GetAddAmount(const Item& pack);   // how much the player gains by opening it

  std::string title() const override { return "ID_ITEM_SELECTOR_PACK_TITLE"; }
  std::string button() const override { return "ID_ITEM_SELECTOR_GENERIC_PACK_USE"; }
  void InitUI(engine::SceneObject& parent) override;
  bool WantsParentClose() override;
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;
  bool CanUse(const Item& item) const override;
  void OnValidItemsCollected(const std::vector<const Item*>& validItems) override { m_validItems = &validItems; }
  std::int32_t GetAutoSelectIndex(const Cards& cards) override;
  void OnCardSelected(const Item& item) override;
  void OnSelected(const Item& item, bool needsBuy) override;
  bool IncludeBuyThroughIfBuyable() const override { return false; }
  void Teardown() override;

 private:
  void OnInventoryChanged(std::string_view itemId, std::int32_t quantity);
  bool OnProgress(ItemPackSelectorProgress::Progress& progress);

  const Item* m_item;  // the pack whose card is selected
  std::int32_t m_requiredAmount, m_haveAmount, m_addAmount;
  bool m_enteredWithSufficientAmount;
  Hux::Action<const Item&> onSelected;
  engine::Ref<ItemPackSelectorProgress> m_progress;
  const std::vector<const Item*>* m_validItems = nullptr;  // owned by the popup
};
