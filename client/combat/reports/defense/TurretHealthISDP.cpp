/*
 * Feeds an item selector that shortens the repair of the home base's turrets. The remaining time
 * is cached in m_timeLeftMS, and the progress bar, the automatic selection and the price are
 * computed from that copy, not from the entity. Using an item queues a command and then dispatches
 * TurretHealthChangedState, whose handler reads the entity again and redraws the progress.
 */
#include "client/combat/reports/defense/TurretHealthISDP.h"

#include <algorithm>

#include "client/economy/rush/LocalGameExchange.h"
#include "client/region/BuildingActions.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/session/commands/RegionCommands.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/ItemSelectorUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/ClientContinentContext.h"

using ReactiveViewLayer::Dispatcher;
using WorldShared::EntityAttribute;

TurretHealthISDP::TurretHealthISDP(std::shared_ptr<ClientContinentContext> continent)
    : continent(std::move(continent)), m_timeLeftMS(GetRemainingTimeMS()) {
  // Registered last, when m_timeLeftMS already has its value. The destructor has to name the same
  // object and method to undo it.
  Dispatcher::RegisterHandler(this, &TurretHealthISDP::OnTurretHealthChanged);
}

TurretHealthISDP::~TurretHealthISDP() { Dispatcher::UnregisterHandler(this, &TurretHealthISDP::OnTurretHealthChanged); }

std::int64_t TurretHealthISDP::GetRemainingTimeMS() const {
  const auto home = continent->GetHomeBaseEntity();
  std::int64_t millisLeft = 0;
  // Without a home base the && stops before *home is dereferenced, and the result is 0.
  const bool isRunning = home && WorldShared::EntityAttributeUtils::GetRemainingTime(
                                     *continent, *home, EntityAttribute::BASE_TURRET_REPAIR_TS, millisLeft);
  // A negative remainder becomes 0: -300 ms is returned as 0, so callers need no check of their
  // own.
  return isRunning ? std::max<std::int64_t>(millisLeft, 0) : 0;
}

// ---- Items

bool TurretHealthISDP::ShouldIncludeItem(const ConsumableConfigData& config) const {
  return config.Contains(LocalItemUtils::METHOD_TURRET_SPEED);
}

void TurretHealthISDP::OnCardSelected(const Item& item) {
  // The saving is stored even while m_progress is still null before InitUI(); OnProgress() passes
  // it on at the next refresh.
  m_currentAmount = ItemSelectorUtils::SkippedMS(item, m_timeLeftMS);
  if (m_progress) m_progress->RefreshUI();
}

std::int32_t TurretHealthISDP::GetAutoSelectIndex(const Cards& cards) {
  // The integer division drops the fraction, so 90,500 ms counts as 90 seconds.
  return ItemSelectorUtils::GetAutoSelectIndex(cards, static_cast<float>(m_timeLeftMS / 1000));
}

std::int32_t TurretHealthISDP::GetBuyThroughCost() {
  // Priced by whole seconds as well: 59,999 ms costs as much as 59 seconds.
  return LocalGameExchange::HCCostForSpeedup(static_cast<std::int32_t>(m_timeLeftMS / 1000),
                                             RushCost::RushCostType::Gate);
}

void TurretHealthISDP::OnSelected(const Item& item, bool needsBuy) { Use(item.id, needsBuy); }

// Throws, without changing the remaining time, if the item cannot be used.
void TurretHealthISDP::Use(const std::string& itemId, bool needsBuy) {
  ZindleManager::QueueCommand(
      std::make_shared<Zindle::Region::UseItemOnTurretHealth>(continent, m_timeLeftMS, itemId, needsBuy));
  Dispatcher::Dispatch(TurretHealthChangedState{});
}

// Called when an item has reduced the remaining time.
void TurretHealthISDP::OnTurretHealthChanged(const TurretHealthChangedState&) {
  // Takes the new value as it is, whereas UpdateDataProvider() only lets the cached time go down.
  m_timeLeftMS = GetRemainingTimeMS();
  if (m_progress) m_progress->RefreshUI();
}

// ---- Progress

void TurretHealthISDP::UpdateDataProvider() { m_timeLeftMS = std::min(m_timeLeftMS, GetRemainingTimeMS()); }

void TurretHealthISDP::InitUI(engine::SceneObject& parent) {
  BasicISDP::InitUI(parent);
  m_progress = ItemSelectorUtils::AddHeader<ItemSelectorSingleProgress>(parent);
  m_progress->InitUI("ID_TURRETS_INFO_TITLE", "ID_TURRETS_INFO",
                     [this](auto& progress) { return OnProgress(progress); });
}

bool TurretHealthISDP::OnProgress(ItemSelectorSingleProgress::Progress& progress) {
  const std::int64_t seconds = BalanceDataFacade::Instance().global_values().BaseTurretFreeRepairSeconds;
  // The configured duration is in seconds, but the other two values are in milliseconds, hence the
  // factor.
  progress.Show({.left = m_timeLeftMS, .skipped = m_currentAmount, .total = seconds * 1000});
  return true;
}
