/*
 * Shows the time until the base regains its next point of health and spends items to shorten it.
 * m_timeLeftMS is the displayed time, while GetRemainingTimeMS reads the real cooldown from the
 * home base. OnCardSelected must run before OnSelected, because it stores the amount that is later
 * subtracted. Once the displayed time reaches zero, OnProgress asks for the window to close.
 */
#include "client/region/windows/BaseHealthISDP.h"

#include <algorithm>
#include <utility>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/session/commands/RegionCommands.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/ItemSelectorUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/world/data/ClientContinentContext.h"

using WorldShared::EntityAttribute;
using WorldShared::EntityAttributeUtils;

BaseHealthISDP::BaseHealthISDP(Context context, Hux::Action<> onChanged)
    : context(std::move(context)), m_onChanged(std::move(onChanged)), m_timeLeftMS(GetRemainingTimeMS()) {}

std::int64_t BaseHealthISDP::GetRemainingTimeMS() const {
  const auto home = context->GetHomeBaseEntity();
  std::int64_t millisecondsLeft = 0;
  const bool isRunning = home && EntityAttributeUtils::GetRemainingTime(
                                     *context, *home, EntityAttribute::BASE_DAMAGE_COOLDOWN, millisecondsLeft);
  // No home base, no running cooldown and an expired one all give 0.
  return isRunning ? std::max<std::int64_t>(millisecondsLeft, 0) : 0;
}

// ---- Items

bool BaseHealthISDP::ShouldIncludeItem(const ConsumableConfigData& config) const {
  return config.Contains(LocalItemUtils::METHOD_BASE_HEALTH_SPEED);
}

void BaseHealthISDP::OnCardSelected(const Item& item) {
  m_currentAmount = ItemSelectorUtils::SkippedMS(item, m_timeLeftMS);
  if (m_progress) m_progress->RefreshUI();
}

std::int32_t BaseHealthISDP::GetAutoSelectIndex(const Cards& cards) {
  // Whole seconds are passed on: 1,999 ms become 1.
  return ItemSelectorUtils::GetAutoSelectIndex(cards, static_cast<float>(m_timeLeftMS / 1000));
}

void BaseHealthISDP::OnSelected(const Item& item, bool needsBuy) {
  try {
    ZindleManager::QueueCommand(
        std::make_shared<Zindle::Region::UseItemOnBaseHealth>(context, m_timeLeftMS, item.id, needsBuy));
  } catch (...) {
    // A refused command skips no time, so the display returns to the real cooldown before the
    // error goes on to the caller.
    m_timeLeftMS = GetRemainingTimeMS();
    throw;
  }
  FinishRepairIfPossible();
  m_timeLeftMS -= m_currentAmount;
}

void BaseHealthISDP::FinishRepairIfPossible() {
  const auto home = context->GetHomeBaseEntity();
  // The cooldown is read afresh here, so the displayed time does not decide whether a point is
  // due.
  if (!home || GetRemainingTimeMS() > 0) return;
  double maxHealth = 0, damage = 0;
  if (EntityAttributeUtils::GetModifiedValue(*context, *home, EntityAttribute::BASE_MAX_HEALTH, maxHealth) &&
      EntityAttributeUtils::GetModifiedValue(*context, *home, EntityAttribute::BASE_DAMAGE, damage)) {
    // One point is added: with a maximum of 10 and damage of 3, health goes from 7 to 8.
    WorldShared::EntityUtils::RepairBase(*context, *home, static_cast<std::int32_t>(maxHealth - damage) + 1,
                                         static_cast<std::int32_t>(maxHealth));
  }
  if (m_onChanged) m_onChanged();
}

// ---- Progress

void BaseHealthISDP::UpdateDataProvider() { m_timeLeftMS = std::min(m_timeLeftMS, GetRemainingTimeMS()); }

void BaseHealthISDP::InitUI(engine::SceneObject& parent) {
  m_progress = ItemSelectorUtils::AddHeader<ItemSelectorSingleProgress>(parent);
  m_progress->InitUI("ID_BASE_REPAIR_INFO_TITLE", "ID_BASE_REPAIR_INFO",
                     [this](auto& progress) { return OnProgress(progress); });
}

bool BaseHealthISDP::OnProgress(ItemSelectorSingleProgress::Progress& progress) {
  if (m_timeLeftMS <= 0) {
    m_close = true;
    return false;
  }
  const std::int64_t seconds = BalanceDataFacade::Instance().global_values().BaseHealthCooldownSeconds;
  // The total is one cooldown, which is the wait for a single point, not for the whole repair.
  progress.Show({.left = m_timeLeftMS, .skipped = m_currentAmount, .total = seconds * 1000});
  return true;
}
