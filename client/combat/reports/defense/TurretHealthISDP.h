/*
 * Connects an item selector to the repair timer of the base's turrets: it filters the items,
 * prices the remaining time and tells the window when to close. A selected item and a direct
 * purchase both end in Use().
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/ui/items/BasicISDP.h"
#include "client/ui/items/ItemSelectorSingleProgress.h"

class ClientContinentContext;
struct TurretHealthChangedState;

// Speeds up the repair of the base's turrets with items.
class TurretHealthISDP : public BasicISDP {
 public:
  explicit TurretHealthISDP(std::shared_ptr<ClientContinentContext> continent);
  ~TurretHealthISDP() override;
  // Not copyable, because the constructor registers this very object with the dispatcher. A copy
  // would never be registered, yet its destructor would unregister it.
  TurretHealthISDP(const TurretHealthISDP&) = delete;
  TurretHealthISDP& operator=(const TurretHealthISDP&) = delete;

  std::string title() const override { return "ID_ITEM_SELECTOR_TURRETS_TITLE"; }
  std::string button() const override { return "ID_ITEM_SELECTOR_GENERIC_SPEED_UP"; }
  void InitUI(engine::SceneObject& parent) override;
  void UpdateDataProvider() override;
  // Tests the cached time, so the window can close only after UpdateDataProvider() or the change
  // handler has brought it down to 0.
  bool WantsParentClose() override { return m_timeLeftMS <= 0; }
  void OnCardSelected(const Item& item) override;
  std::int32_t GetAutoSelectIndex(const Cards& cards) override;
  std::int32_t GetBuyThroughCost() override;
  void OnBuyThrough() override { Use({}, /*needsBuy=*/true); }
  void OnSelected(const Item& item, bool needsBuy) override;
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;

  bool OnProgress(ItemSelectorSingleProgress::Progress& progress);

 private:
  std::int64_t GetRemainingTimeMS() const;
  void Use(const std::string& itemId, bool needsBuy);
  void OnTurretHealthChanged(const TurretHealthChangedState&);

  // Must stay declared before m_timeLeftMS, whose initializer calls GetRemainingTimeMS() and so
  // reads this pointer.
  const std::shared_ptr<ClientContinentContext> continent;
  engine::Ref<ItemSelectorSingleProgress> m_progress;
  std::int64_t m_currentAmount = 0;  // milliseconds that the selected card saves
  std::int64_t m_timeLeftMS;         // as last shown to the player
};
