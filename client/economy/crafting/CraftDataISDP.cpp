/*
 * Feeds an item selector with the queue of one recipe at a building of the home base. The queue is
 * looked up anew for each use, since it may be gone by then, and a missing one counts as no time
 * left. Selecting a card stores the time it saves and refreshes the progress header, which calls
 * OnProgress for its numbers. Using an item or finishing immediately queues a command.
 */
#include "client/economy/crafting/CraftDataISDP.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/economy/crafting/CraftUtils.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/region/data/BaseData.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/economy/CraftQueue.h"
#include "client/session/commands/CraftingCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/ItemSelectorUtils.h"

const CraftData* CraftDataISDP::Queue() const {
  const auto building = LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(m_entityId);
  return building ? CraftUtils::GetCraftData(*building, m_recipeId) : nullptr;
}

std::int32_t CraftDataISDP::SecondsLeft() const {
  const CraftData* queue = Queue();
  return queue ? std::max(0, CraftUtils::GetCraftTimeLeft(*queue, Hux::Time::NowMS())) : 0;
}

bool CraftDataISDP::WantsParentClose() {
  const CraftData* queue = Queue();
  return !queue || queue->numQueued == 0;
}

// ---- Items

bool CraftDataISDP::ShouldIncludeItem(const ConsumableConfigData& config) const {
  // Offers only items that shorten crafting.
  return CraftQueue::SpeedupMS(config) > 0;
}

void CraftDataISDP::OnCardSelected(const Item& item) {
  // Widens to 64 bits before multiplying, because milliseconds overflow 32 bits after about 24
  // days.
  m_currentAmount = ItemSelectorUtils::SkippedMS(item, std::int64_t{SecondsLeft()} * 1000);
  // The header exists only once InitUI has run.
  if (m_progress) m_progress->RefreshUI();
}

std::int32_t CraftDataISDP::GetAutoSelectIndex(const Cards& cards) {
  // A negative index, which stands for no choice, becomes the first card.
  return std::max(ItemSelectorUtils::GetAutoSelectIndex2(cards, static_cast<float>(SecondsLeft())), 0);
}

void CraftDataISDP::OnSelected(const Item& item, bool needsBuy) {
  ZindleManager::QueueCommand(std::make_shared<Zindle::Crafting::UseItemOnCraft>(
      m_recipeId, item.id, LocalPlayerUtils::HomeBase()->baseId, m_entityId, needsBuy));
}

void CraftDataISDP::OnUseItem(const Item&) {
  if (m_progress) m_progress->RefreshUI();
}

// ---- Finishing immediately

std::int32_t CraftDataISDP::GetBuyThroughCost() {
  // The price covers the time left for the whole queue, not just for the order in progress.
  return LocalGameExchange::HCCostForSpeedup(SecondsLeft(), RushCost::RushCostType::Crafting);
}

void CraftDataISDP::OnBuyThrough() {
  ZindleManager::QueueCommand(
      std::make_shared<Zindle::Crafting::RushCraft>(m_recipeId, LocalPlayerUtils::HomeBase()->baseId, m_entityId));
}

// ---- Progress

void CraftDataISDP::InitUI(engine::SceneObject& parent) {
  const CraftData* queue = Queue();
  // Stays fixed while the popup is open, so that the bar's total does not shrink as orders finish.
  // It is set before the header gets its callback, because OnProgress reads it.
  m_queueSize = queue ? queue->numQueued : 0;
  m_progress = ItemSelectorUtils::AddHeader<ItemSelectorSingleProgress>(parent);
  m_progress->InitUI("ID_CRAFT_INFO_TITLE", "ID_CRAFT_INFO", {this, &CraftDataISDP::OnProgress});
}

bool CraftDataISDP::OnProgress(Progress& progress) {
  const CraftData* queue = Queue();
  if (!queue) return false;
  const std::int64_t millisecondsLeft = std::int64_t{SecondsLeft()} * 1000;
  const std::int64_t each = queue->curDurationMS;
  progress.Show({.left = millisecondsLeft, .skipped = m_currentAmount, .total = each * m_queueSize});
  // Takes off the full durations of the orders behind the current one. With three orders of 60
  // seconds and 150 seconds left, the next is done in 150 - 2 * 60 = 30 seconds.
  const std::int64_t untilNext = std::max<std::int64_t>(0, millisecondsLeft - each * (queue->numQueued - 1));
  progress.Info = Hux::Localizer::Substitute("ID_ITEM_SELECTOR_CRAFT_NEXT", "time", TimeUtils::GameFormatMS(untilNext));
  return true;
}
