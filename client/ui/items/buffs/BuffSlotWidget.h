#pragma once

#include <cstdint>
#include <optional>

#include "client/ui/items/buffs/BuffTimeWidget.h"
#include "client/ui/items/LockedContainerWidget.h"

// A slot for an item with a temporary effect. Some slots are free, others have to be rented.
class BuffSlotWidget : public LockedContainerWidget<BuffTimeWidget, std::optional<ActiveBuffSlotHC>> {
 public:
  using Container = LockedContainerWidget<BuffTimeWidget, std::optional<ActiveBuffSlotHC>>;
  using BuyCallback = Hux::Action<std::int32_t, std::int32_t>;  // receives the slot and its rent
  using ExpiryCallback = Hux::Action<const ActiveBuffSlotHC&>;

  void Initialize(std::int32_t number) { Initialize(number, {}, {}); }
  // Sets up a slot that can be rented.
  void Initialize(std::int32_t number, const BuyCallback& onBuy, const ExpiryCallback& onExpired);

  void SetData(std::optional<ActiveBuffSlotHC> newData) override;  // ignores data that is already shown
  void SetState(State newState) override;
  void RefreshCost(std::int32_t newCost);

  static void describe(auto& type) {
    Container::describe(type);
    Fields<&BuffSlotWidget::UnlockedConditional, &BuffSlotWidget::BuyButton, &BuffSlotWidget::ConditionalText,
           &BuffSlotWidget::CostText, &BuffSlotWidget::LockText>(type);
  }

 private:
  void ShowState();
  void NotifyState();
  void OnBuyClicked(engine::SceneObject*);

  engine::Ref<engine::SceneObject> UnlockedConditional, BuyButton;
  engine::Ref<toolkit::Label> ConditionalText, CostText, LockText;
  BuyCallback onBuyClicked;
  ExpiryCallback onPaidSlotExpired;
  std::int32_t slot = -1, cost = 0;
  std::int64_t playerHC = -1;
  bool needsBuyToActivate = false;
};
