#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/core/runtime/Action.h"
#include "client/ui/items/BasicISDP.h"
#include "client/ui/items/ItemSelectorSingleProgress.h"

class ClientContinentContext;

// Speeds up the repair of the player's base, which regains its health point by point.
class BaseHealthISDP : public BasicISDP {
 public:
  using Context = std::shared_ptr<ClientContinentContext>;
  explicit BaseHealthISDP(Context context, Hux::Action<> onChanged = {});

  std::string title() const override { return "ID_ITEM_SELECTOR_BASE_REPAIR_TITLE"; }
  std::string button() const override { return "ID_ITEM_SELECTOR_GENERIC_SPEED_UP"; }
  void InitUI(engine::SceneObject& parent) override;
  void UpdateDataProvider() override;
  void OnCardSelected(const Item& item) override;
  std::int32_t GetAutoSelectIndex(const Cards& cards) override;
  bool IncludeBuyThroughIfBuyable() const override { return false; }
  void OnSelected(const Item& item, bool needsBuy) override;
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;

  bool OnProgress(ItemSelectorSingleProgress::Progress& progress);
  void FinishRepairIfPossible();            // restores one point of health if it is due
  std::int64_t GetRemainingTimeMS() const;  // until the next point of health

 private:
  const Context context;
  const Hux::Action<> m_onChanged;
  std::int64_t m_timeLeftMS;         // as last shown to the player
  std::int64_t m_currentAmount = 0;  // milliseconds that the selected item skips
  engine::Ref<ItemSelectorSingleProgress> m_progress;
};
