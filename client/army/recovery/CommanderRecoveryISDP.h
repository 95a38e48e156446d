#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/rules/data/CommanderData.h"
#include "client/ui/items/BasicISDP.h"
#include "client/ui/items/ItemSelectorSingleProgress.h"

// Lets the player shorten a commander's recovery with items, or pay to end it.
class CommanderRecoveryISDP : public BasicISDP {
 public:
  explicit CommanderRecoveryISDP(std::shared_ptr<CommanderData> commander);

  std::string title() const override { return "ID_ITEM_SELECTOR_RECOVER_TITLE"; }
  std::string button() const override { return "ID_UI_SPEEDUP_BUTTON"; }
  void InitUI(engine::SceneObject& parent) override;
  void UpdateDataProvider() override;
  bool WantsParentClose() override;
  void OnCardSelected(const Item& item) override;
  bool WantsUpdateOfAutoSelectAfterUseButtonTapped(const Cards& cards) override {
    return GetAutoSelectIndex(cards) != autoSelected;
  }
  void Teardown() override;
  std::int32_t GetAutoSelectIndex(const Cards& cards) override;
  std::int32_t GetBuyThroughCost() override;
  void OnBuyThrough() override;
  void OnSelected(const Item& item, bool needsBuy) override;
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;

 private:
  using Commanders = std::vector<std::shared_ptr<CommanderData>>;

  void OnCommandersChange(const Commanders&);
  void ShowCommander(engine::SceneObject& header) const;
  bool OnProgress(ItemSelectorSingleProgress::Progress& progress);

  std::shared_ptr<CommanderData> commanderData;
  engine::Ref<ItemSelectorSingleProgress> m_progress;
  std::int64_t m_timeLeftMS = 0;     // never increases, so that a used item counts before the record is updated
  std::int64_t m_currentAmount = 0;  // milliseconds that the selected item saves
  std::int32_t m_freeSeconds = 0;    // the last part of a recovery, which can be skipped for free
};
