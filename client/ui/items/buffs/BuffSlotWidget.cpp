/*
 * Switches a slot between locked, unlocked and active, and shows the matching labels. SetData
 * makes it active if the inner time widget accepts the record; when that widget reports the end,
 * NotifyState unlocks the slot and tells the owner. Initialize must come first, since data is
 * ignored until the slot has a number.
 */
#include "client/ui/items/buffs/BuffSlotWidget.h"

#include "client/fx/FloatingTextManager.h"
#include "client/session/LocalPlayerUtils.h"

REGISTER_CLASS(BuffSlotWidget, engine::Component);

static bool IsSameSlot(const ActiveBuffSlotHC& a, const ActiveBuffSlotHC& b) {
  const auto values = [](const ActiveBuffSlotHC& it) {
    return std::tie(it.slot, it.id, it.duration, it.expiry, it.slotDuration, it.slotExpiry);
  };
  return values(a) == values(b);
}

void BuffSlotWidget::Initialize(std::int32_t number, const BuyCallback& onBuy, const ExpiryCallback& onExpired) {
  slot = number;
  onBuyClicked = onBuy;
  onPaidSlotExpired = onExpired;
  needsBuyToActivate = onBuy && onExpired;
  widget->Initialize(needsBuyToActivate);
  widget->onComplete = {this, &BuffSlotWidget::NotifyState};
  if (needsBuyToActivate) {
    toolkit::Listener::Get(*BuyButton).onClick = {this, &BuffSlotWidget::OnBuyClicked};
    ConditionalText->SetText("ID_UI_ACTIVATE");
  }
  // Bypasses the own SetState, which would return early if the state is already Locked and leave
  // the labels unset.
  Container::SetState(State::Locked);
  ShowState();
}

void BuffSlotWidget::SetData(std::optional<ActiveBuffSlotHC> newData) {
  // The owner passes the same records every second; unchanged ones stop here.
  if (!newData || slot < 0 || (GetData() && IsSameSlot(*GetData(), *newData))) return;
  if (widget->SetData(*newData)) {
    Container::SetData(std::move(newData));
    SetState(State::Active);
  } else if (GetState() == State::Active) {
    SetState(State::Unlocked);
  }
}

void BuffSlotWidget::SetState(State newState) {
  if (newState == GetState()) return;
  Container::SetState(newState);
  // Data left behind would make SetData ignore the same record if it came again.
  if (newState != State::Active) Container::SetData({});
  ShowState();
}

// Locked and free unlocked slots show LockText, an unlocked paid slot shows the offer instead, and
// an active one shows neither.
void BuffSlotWidget::ShowState() {
  const bool isFree = GetState() == State::Unlocked;
  const bool isOffered = isFree && needsBuyToActivate;
  UnlockedConditional->SetActive(isOffered);
  LockText->Owner().SetActive(GetState() == State::Locked || (isFree && !isOffered));
  LockText->SetText(isFree ? "ID_UI_UNLOCKED" : "ID_UI_LOCKED");
}

void BuffSlotWidget::RefreshCost(std::int32_t newCost) {
  const std::int64_t balance = LocalPlayerUtils::hc();
  // playerHC starts at -1, so the first call with a real balance gets through.
  if (!needsBuyToActivate || (balance == playerHC && newCost == cost)) return;
  cost = newCost;
  playerHC = balance;
  CostText->SetText(std::to_string(cost));
  CostText->SetColor(balance < cost ? engine::Color{1, 0, 0, 1} : engine::Color(1));
}

void BuffSlotWidget::NotifyState() {
  // Copied first, because SetState clears the data that the callback needs.
  const std::optional<ActiveBuffSlotHC> endedSlot = GetData();
  SetState(State::Unlocked);
  if (endedSlot && onPaidSlotExpired) onPaidSlotExpired(*endedSlot);
}

void BuffSlotWidget::OnBuyClicked(engine::SceneObject*) {
  if (!LocalPlayerUtils::CanAffordHardCurrency(cost)) return FloatingTextManager::SpawnTextUI("ID_CANNOT_AFFORD");
  // Checked against current data, as the slot may have changed since it was drawn.
  if (LocalPlayerUtils::CanBuySlot(slot, LocalPlayerUtils::CleanupConsumableData())) onBuyClicked(slot, cost);
}
