/*
 * Serves the popup for shortening a node's research: it filters the items, sends the chosen one to
 * the skill tree manager, and fills the progress bar. OnProgress asks the manager for the
 * remaining time on each call, while a successful reply is passed on to onSelected. Teardown drops
 * both callbacks, so a late reply is ignored.
 */
#include "client/economy/techtree/TechTreeISDP.h"

#include "client/economy/rush/LocalGameExchange.h"
#include "client/economy/techtree/NoxSkillTreeManager.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/rewards/SkillTreesDB.h"
#include "client/session/TimeUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/blockers/BusyBlockerManager.h"
#include "engine/core/SetIfChanged.h"

bool TechTreeISDP::ShouldIncludeItem(const ConsumableConfigData& config) const {
  return config.Intersects(LocalItemUtils::TechUpgradeMethods);
}

// Blocks input until the response arrives, because a second tap would use a second item.
void TechTreeISDP::OnSelected(const Item& item, bool needsBuy) {
  // Holds this object weakly and the item by its id, since either may be gone when the reply
  // arrives.
  const NoxSkillTreeManager::TreeCallback onReply = [weak = weak_from_this(), itemId = item.id, needsBuy](
                                                        const std::string& error, const Hux::Zentro::SkillTreesDB*) {
    const auto self = weak.lock();
    const Item* usedItem = WorldRulesFacade::Instance().GetItemConfig(itemId);
    if (error.empty() && self && self->onSelected && usedItem) self->onSelected(*usedItem, self->userData, needsBuy);
  };
  NoxSkillTreeManager::Instance()->ReduceFinalizeDurationWithItem(
      m_node->id, item.id, needsBuy,
      Hux::BlockingUiAction::Wrap(progressBar, QueltBlockerFlag::BlockingCommunication(), onReply));
}

// Called by the popup each frame.
bool TechTreeISDP::OnProgress(const engine::Value&, ItemSelectorProgress::Progress& progress) {
  constexpr engine::Color kRed{1, 0, 0, 1};
  const NoxSkillTreeManager* research = NoxSkillTreeManager::Instance();
  const std::int32_t level = research ? research->GetCurrentFinalizingLevel() : 0;
  const std::int32_t remaining = research ? research->GetNodeLevelTimeRemaining(m_node->id, level) : -1;
  const auto* details = m_node->GetLevel(level);
  // Covers a missing manager (-1), finished research (0), and a level without a duration, which
  // would divide by zero below.
  if (remaining < 1 || !details || details->duration < 1) return true;
  progress.Color = kRed;
  // The texts change just once a second. The initial -1 differs from any time that gets this far,
  // so the first call fills them in.
  if (!engine::SetIfChanged(m_shownRemaining, remaining)) return false;
  progress.remainingTime = std::int64_t{remaining} * 1000;
  // With 50 of 200 seconds left, this is 1 - 0.25 = 0.75. In integers, 50 / 200 would be 0 and the
  // bar full.
  progress.Percent = 1 - static_cast<float>(remaining) / static_cast<float>(details->duration);
  progress.Title = "ID_TIMEREMAINING";
  progress.Value = TimeUtils::GameFormatMS(progress.remainingTime);
  progress.BuyCost = LocalGameExchange::HCCostForSpeedup(remaining, RushCost::RushCostType::LearningTech);
  return false;
}

void TechTreeISDP::OnFinishNow() {
  if (onFinishNow) onFinishNow(userData);
}

void TechTreeISDP::Teardown() {
  onSelected = nullptr;
  onFinishNow = nullptr;
  ProgressISDP::Teardown();
}
