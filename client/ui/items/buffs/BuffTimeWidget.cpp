/*
 * Validates a slot's record, picks which of its two timers to show, and redraws it on each tick
 * while enabled. Refresh is the only place that sets currentTimer; SetData and OnOncePerSecond
 * read it afterwards to learn whether anything is still running.
 */
#include "client/ui/items/buffs/BuffTimeWidget.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/ui/items/LocalItemUtils.h"

REGISTER_CLASS(BuffTimeWidget, engine::Component);

bool BuffTimeWidget::SetData(const ActiveBuffSlotHC& data) {
  const bool isRented = data.slotDuration != 0 || data.slotExpiry != 0;
  // One nonzero time marks a rent, but both must be positive: a duration of 86400 with an expiry
  // of 0 is rejected.
  if (isRented && (!hasSlotTimer || data.slotDuration < 1 || data.slotExpiry < 1)) return false;
  const bool hasItem = LocalPlayerUtils::HasConsumableData(data);
  // An item needs a duration of at least 1; without an item, neither of its times may be positive.
  // Rejected data leaves the previous record in place.
  if (hasItem ? data.duration < 1 : data.duration > 0 || data.expiry > 0) return false;
  m_buffData = data;
  Refresh();
  return currentTimer != BuffTimerType::None;
}

void BuffTimeWidget::OnEnable() {
  NoxTimeManager::Instance().OnHuxTick += {this, &BuffTimeWidget::OnOncePerSecond};
  Refresh();
}

void BuffTimeWidget::OnDisable() { NoxTimeManager::Instance().OnHuxTick -= {this, &BuffTimeWidget::OnOncePerSecond}; }

BuffTimeWidget::BuffTimerType BuffTimeWidget::GetCurrentTimerType() const {
  // The item goes first: a 600-second item in a slot rented for a day shows its own time, then the
  // rest of the rent.
  if (LocalPlayerUtils::HasConsumableData(m_buffData) && LocalPlayerUtils::IsConsumableActive(m_buffData)) {
    return BuffTimerType::Consumable;
  }
  return hasSlotTimer && LocalPlayerUtils::IsSlotActive(m_buffData) ? BuffTimerType::Slot : BuffTimerType::None;
}

void BuffTimeWidget::OnOncePerSecond() {
  // Remembered before Refresh overwrites it, so the end is reported once, and a change from item
  // to rent is not.
  const bool hasRun = currentTimer != BuffTimerType::None;
  Refresh();
  if (hasRun && currentTimer == BuffTimerType::None && onComplete) onComplete();
}

void BuffTimeWidget::Refresh() {
  currentTimer = GetCurrentTimerType();
  if (currentTimer == BuffTimerType::None) return;
  const bool isItem = currentTimer == BuffTimerType::Consumable;
  TextLabel->SetText(isItem ? "ID_" + m_buffData.id : "ID_ACTIVE");
  const auto* item = isItem ? WorldRulesFacade::Instance().GetConsumableConfigData(m_buffData.id) : nullptr;
  BuffTexture->Owner().SetActive(item != nullptr);
  if (item) BuffTexture->SetBaseTexturePath(LocalItemUtils::GetConsumableTypeIconPath(*item));
  if (isItem) {
    ShowTime(m_buffData.duration, m_buffData.expiry);
  } else {
    ShowTime(m_buffData.slotDuration, m_buffData.slotExpiry);
  }
}

void BuffTimeWidget::ShowTime(std::int32_t duration, std::int32_t expiry) {
  // The bar fills up as time passes: with a duration of 600 and 150 seconds left it stands at
  // 0.75. The lower limit of 1 for the duration prevents a division by zero.
  const std::int32_t secondsLeft = std::max(expiry - Hux::Time::Now(), 0);
  TimeRemainingLabel->SetText(TimeUtils::GameFormatSeconds(secondsLeft));
  ProgressBar->SetValue(1 - static_cast<float>(secondsLeft) / static_cast<float>(std::max(duration, 1)));
}
