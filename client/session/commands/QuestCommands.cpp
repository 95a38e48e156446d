/*
 * Applies quest commands to the local player's quest log, which all of them fetch from
 * LocalPlayerUtils. A quest is added when it may start, marked as accepted, has its counters
 * updated, and is completed once it is fulfilled. Completion first settles costs and rewards
 * through the redeemer service. Starting or completing a quest too early still returns true and
 * changes nothing, while a counter update without a matching active quest returns false.
 */
#include "client/session/commands/QuestCommands.h"

#include <algorithm>
#include <stdexcept>

#include "client/fx/rewards/DooberManager.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/region/data/BaseData.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/QuestLog.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/goods/ItemAttributes.h"
#include "client/session/commands/CommandParts.h"
#include "client/session/goods/ClientRedeemerService.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"

namespace Zindle::Quest {

REGISTER_CLASS(StartQuest, ZindleCommand);
REGISTER_CLASS(AcceptQuest, ZindleCommand);
REGISTER_CLASS(CompleteQuest, ZindleCommand);
REGISTER_CLASS(CompleteQuestRequirement, ZindleCommand);
REGISTER_CLASS(Debug_CompleteQuest, ZindleCommand);
REGISTER_CLASS(Debug_ResetToQuest, ZindleCommand);

bool StartQuest::ExecuteClient() {
  QuestLog& log = LocalPlayerUtils::QuestLog();
  if (QuestUtils::CanStartQuest(log, questId)) QuestUtils::AddQuest(log, questId, giverId, nowMS);
  return true;
}

bool AcceptQuest::ExecuteClient() {
  QuestUtils::SetQuestAccepted(LocalPlayerUtils::QuestLog(), questId);
  return true;
}

// ---- Rewards

static bool IsShard(const RedeemerObject& reward) {
  // The reward's data is looked up as an item id. A reward that names no known item yields null
  // and counts as no shard.
  const Item* item = WorldRulesFacade::Instance().GetItemConfig(reward.data);
  return item && HasAttribute(*item, "shard");
}

CompleteQuest::CompleteQuest(std::string questId, const engine::Vector3& dooberPos)
    : QuestCommand(std::move(questId)), baseId(LocalPlayerUtils::HomeBase()->baseId), dooberPos(dooberPos) {}

bool CompleteQuest::ExecuteClient() {
  QuestLog& log = LocalPlayerUtils::QuestLog();
  if (!QuestUtils::IsQuestFulfilled(log, questId)) return true;
  const QuestsConfig& config = *QuestUtils::ConfigOf(questId);
  RedeemerPayload payload = MakePayload(*this);
  if (config.type == QuestUtils::TYPE_COLLECT_BURN) {
    // Pairs each item with its count and stops at the shorter list, so three items with two counts
    // spend only the first two.
    for (std::size_t i = 0; i < std::min(config.items.size(), config.itemCount.size()); ++i) {
      RedeemerUtil::AddSpend(payload, config.items[i], config.itemCount[i]);
    }
  }
  payload.redeems = config.rewardRedeemers;
  ClientRedeemerService::Instance().RedeemAndSpend(payload);  // may throw, so it comes before the quest is completed
  QuestUtils::CompleteQuest(log, questId);
  if (std::ranges::any_of(config.rewardRedeemers, IsShard)) DooberManager::SpawnDoobersUI(dooberPos, payload.redeems);
  return true;
}

// ---- Counters

bool CompleteQuestRequirement::ExecuteClient() {
  QuestData* quest = QuestUtils::GetActiveQuestData(LocalPlayerUtils::QuestLog(), questId);
  if (!quest || quest->requirements.empty()) return false;
  std::int32_t* counter = quest->requirements.Find(reqName);
  // An unknown name throws instead of adding a counter, so the set of requirements never grows
  // here.
  if (!counter) {
    throw std::invalid_argument("QuestLogic - CompleteQuestRequirement couldn't find requirement. quest " + questId +
                                " reqName " + reqName);
  }
  const QuestsConfig* config = QuestUtils::ConfigOf(questId);
  // For TYPE_COLLECT the counter is overwritten with the current stock, so repeating the command
  // does not count twice. Other types, or a quest without a config, add one: with a counter of 3
  // and 7 items in stock, the result is 7 or 4.
  const bool isCollected = config && config->type == QuestUtils::TYPE_COLLECT;
  *counter = isCollected ? LocalPlayerUtils::GetInventoryCount(reqName) : *counter + 1;
  return true;
}

// ---- For developers

bool Debug_CompleteQuest::ExecuteClient() {
  // Skips the fulfilment check and builds no payload, so nothing is spent or redeemed by this
  // command.
  QuestUtils::CompleteQuest(LocalPlayerUtils::QuestLog(), questId);
  return true;
}

bool Debug_ResetToQuest::ExecuteClient() {
  QuestLog& log = LocalPlayerUtils::QuestLog();
  log.active.clear();
  log.complete.clear();
  return true;
}

}  // namespace Zindle::Quest
