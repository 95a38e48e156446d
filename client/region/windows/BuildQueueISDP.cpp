/*
 * Supplies the item selector with what it needs to rent a builder: the matching items, the
 * remaining time, the payment and the moment to close. Choosing an item queues a command and sets
 * m_close. For a new builder, the selector then stays until the number of rented builders has
 * grown. The speed-up variant at the end only adds the way back to the list.
 */
#include "client/region/windows/BuildQueueISDP.h"

#include <fmt/format.h>

#include "client/core/runtime/Util.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/session/commands/PlayerCommands.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/session/ZindleManager.h"
#include "client/store/GenericStoreCard.h"
#include "client/ui/items/ItemSelectorCard.h"
#include "client/ui/items/ItemSelectorRemainingTime.h"
#include "engine/core/Find.h"

// The number of rented builders is taken now, before any item is used, so that WantsParentClose
// can later detect the increase.
BuildQueueISDP::BuildQueueISDP(int buildQueueId, bool waitForQueueIncrease, Hux::Action<> onBack)
    : m_buildQueueId(buildQueueId),
      m_waitForQueueIncrease(waitForQueueIncrease),
      m_originalQueueCount(LocalBuildingUtils::GetNumTempBuildQueues()),
      m_onBack(std::move(onBack)) {}

// Each builder has a buff of its own; for index 1 the key is "max_build_queues_1".
std::int32_t BuildQueueISDP::GetRentalSeconds(int buildQueueId) {
  return BuffUtils::GetExpiryCountdown(fmt::format("max_build_queues_{}", buildQueueId));
}
std::string BuildQueueISDP::GetMethod(int buildQueueId) { return fmt::format("buildQueue_{}", buildQueueId); }

// ---- Display

void BuildQueueISDP::InitUI(engine::SceneObject& parent) {
  // The callback copies the index and does not capture this object, so it does not depend on the
  // object's lifetime.
  Hux::Util::AddChild(Hux::Util::GetObjectExactMatch(&parent, "ProgressAnchor"), ItemSelectorRemainingTime::GetPrefab())
      ->Get<ItemSelectorRemainingTime>()
      ->InitUI("ID_ITEM_SELECTOR_BUILDER_INFO_TITLE", "ID_BUILDER_INFO_TITLE", "ID_BUILDER_INFO",
               [id = m_buildQueueId](ItemSelectorRemainingTime::RemainingTime& data) {
                 const std::int64_t seconds = GetRentalSeconds(id);
                 if (seconds < 1) return false;
                 data.MainTime = TimeUtils::GameFormatSeconds(seconds);
                 data.MainTimeDesc = "ID_TIMEREMAINING";
                 return true;
               });
}

// Preselects the first card whose item the player already owns.
std::int32_t BuildQueueISDP::GetAutoSelectIndex(const Cards& cards) {
  return engine::IndexOf(cards, /*value=*/true,
                         [](const auto& card) { return LocalPlayerUtils::GetInventoryCount(card->Item().id) > 0; });
}

// ---- Payment

bool BuildQueueISDP::ShouldIncludeItem(const ConsumableConfigData& config) const {
  return config.Contains(GetMethod(m_buildQueueId));
}

void BuildQueueISDP::OnSelected(const Item& item, bool needsBuy) {
  // The price is checked before anything is queued. On this path m_close stays false, so the
  // selector remains open behind the notice.
  if (needsBuy && !LocalPlayerUtils::CanAffordHardCurrency(LocalGameExchange::HCCostForItem(item.id, 1))) {
    return GenericStoreCard::NotEnoughItems("hc");
  }
  ZindleManager::QueueCommand(std::make_shared<Zindle::Player::UseConsumableBuff>(item.id, needsBuy));
  m_close = true;
}

// If 1 builder was rented at the start, a new rental closes the selector once the count is 2. An
// extension leaves the count at 1, so waiting for an increase would hold the selector open
// forever.
bool BuildQueueISDP::WantsParentClose() {
  return m_close && (!m_waitForQueueIncrease || LocalBuildingUtils::GetNumTempBuildQueues() > m_originalQueueCount);
}

void BuildQueueISDP::OnBackClicked() {
  // Teardown clears the callback, so a late call does nothing.
  if (m_onBack) m_onBack();
}

// ---- Speed-ups

void BuildQueueBuildingRushISDP::Teardown() {
  BuildingRushISDP::Teardown();
  // Closing after a speed-up leads back to the list as the back button does, which calls the same
  // callback directly.
  if (m_wantsParentClose) onComplete();
}
