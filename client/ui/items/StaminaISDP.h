#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/ui/items/BasicISDP.h"
#include "client/ui/items/ItemSelectorSingleProgress.h"

// Lets the player use items that restore stamina for attacks. If `requiredAmount` is set, the window closes once the
// player has that much.
class StaminaISDP : public BasicISDP {
 public:
  explicit StaminaISDP(std::int32_t requiredAmount) : m_requiredAmount(requiredAmount) {}

  std::string title() const override { return "ID_ITEM_SELECTOR_STAMINA_TITLE"; }
  HUDCurrencyFlags CurrencyFlags() const override { return HUDCurrencyFlags::HC | HUDCurrencyFlags::PvE; }
  void InitUI(engine::SceneObject& parent) override;
  void OnCardSelected(const Item& item) override;
  bool WantsParentClose() override;
  bool WantsRefresh() override { return *m_refresh; }
  void OnSelected(const Item& item, bool needsBuy) override;
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;
  std::int32_t GetAutoSelectIndex(const Cards& cards) override;
  bool IncludeBuyThroughIfBuyable() const override { return false; }

  bool OnProgress(ItemSelectorSingleProgress::Progress& progress);

 private:
  engine::Ref<ItemSelectorSingleProgress> m_progress;
  std::int32_t m_currentAmount = 0;  // stamina that the selected item restores
  std::int32_t m_requiredAmount;     // below 1: no requirement
  // True once the server has replied. Shared, because the reply may arrive after the popup has closed.
  std::shared_ptr<bool> m_refresh = std::make_shared<bool>(false);
};
