// Reports the player's progress with quests as it happens.

#include <algorithm>
#include <utility>

#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/QuestLog.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerData.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"

// The Give... methods all report through here, so listeners get the same order of arguments
// whatever caused the progress.
void QuestUtils::DispatchQuestProgress(const std::string& questId, const std::string& reqName,
                                       std::int32_t requirementVal, std::int32_t delta) {
  engine::NotifyAll("QuestUtils.OnQuestProgress", OnQuestProgress, questId, reqName, requirementVal, delta);
}

namespace {

// One item of one active quest. The strings are owned, so an entry outlives the log and the rules
// row it was taken from.
struct Requirement {
  std::string questId, type, item;
  std::int32_t count;
};

// Returns the requirements of all active quests. They are copies, because listeners may change the log.
std::vector<Requirement> AllRequirements() {
  std::vector<Requirement> requirements;
  const auto player = LocalPlayerUtils::PlayerData();
  // Before the player's record has arrived the list is empty, so the Give... methods report
  // nothing, whereas LocalPlayerUtils::QuestLog() would throw.
  if (!player) return requirements;
  const auto& rows = RulesFacade::Instance().GetPlayerQuestConfigs(LocalPlayerUtils::Faction());
  for (const QuestData& quest : player->qLog.active) {
    const QuestsConfig* config = rows.Find(quest.questId);
    // Pairs items with counts only as far as both lists reach: three items and two counts give two
    // requirements. A quest without a row gives none.
    const std::size_t size = config ? std::min(config->items.size(), config->itemCount.size()) : 0;
    for (std::size_t i = 0; i < size; ++i) {
      // Requirements of one quest end up next to each other, which GiveRequestItemCredit needs.
      requirements.push_back({quest.questId, config->type, config->items[i], config->itemCount[i]});
    }
  }
  return requirements;
}

}  // namespace

// Reports progress only for the first matching quest.
void QuestUtils::GiveBuildingQuestCredit(std::string_view buildingType, std::string_view buildingClass,
                                         std::int32_t buildingLevel) {
  for (const Requirement& each : AllRequirements()) {
    if (each.type == TYPE_BUILDING_LEVEL) {
      const bool matches = each.item == buildingType || each.item == buildingClass || each.item == BUILDING_ANY;
      // A level above the required one is no longer news for this quest: if 3 is required, levels
      // 2 and 3 are reported, but 4 is not, and the search goes on to the next requirement.
      if (matches && each.count >= buildingLevel) {
        return DispatchQuestProgress(each.questId, each.item, buildingLevel, 1);
      }
    } else if (each.type == TYPE_BUILDING_TYPE_UPGRADE && each.item == buildingClass) {
      // The levels of the whole class are compared here, not the level of the one building. Levels
      // 2 and 1 make 3, which is reported if 3 or more is required and passed over if 2 is.
      const std::int32_t sum = GetSumLevelsOfBuildingClass(buildingClass);
      if (each.count >= sum) return DispatchQuestProgress(each.questId, each.item, sum, 1);
    }
  }
}

// Unlike building credit, this goes on after a match, so every active quest that asks for the node
// is reported.
void QuestUtils::GiveCampaignQuestCredit(std::string_view nid) {
  const CampaignManager* campaign = CampaignManager::Instance();
  if (!campaign) return;
  for (const Requirement& each : AllRequirements()) {
    if (each.type != TYPE_CAMPAIGN_NODE || each.item != nid) continue;
    // The increase is capped at the required count: a node value of 5 with a count of 3 is passed
    // on as 3.
    DispatchQuestProgress(each.questId, each.item, each.count, std::min(campaign->GetNodeValue(nid), each.count));
  }
}

// Reports every matching requirement, not just the first. QUEST_ANY serves units as well as
// commanders because UNIT_ANY is the same text. If 4 is required, level 4 is still reported and
// level 5 is not.
void QuestUtils::GiveLevelCredit(std::string_view type, std::string_view item, std::int32_t level) {
  for (const Requirement& each : AllRequirements()) {
    const bool matches = each.type == type && (each.item == item || each.item == QUEST_ANY);
    if (matches && each.count >= level) DispatchQuestProgress(each.questId, each.item, level, 1);
  }
}

void QuestUtils::GiveUnitQuestCredit(std::string_view unit, std::int32_t unitLevel) {
  GiveLevelCredit(TYPE_UNIT_LEVEL, unit, unitLevel);
}

void QuestUtils::GiveCommanderQuestCredit(std::string_view commanderId, std::int32_t level) {
  GiveLevelCredit(TYPE_COMMANDER_LEVEL, commanderId, level);
}

void QuestUtils::GiveRequestItemCredit() {
  std::string lastQuestId;
  for (const Requirement& each : AllRequirements()) {
    // Limits the reports to one per quest, however many items it has. The type must be tested
    // first so that lastQuestId changes only for quests of this type. Requirements of quests R, R
    // and S lead to two reports, one for R and one for S.
    if (each.type != TYPE_REQUEST_ITEM || !engine::SetIfChanged(lastQuestId, each.questId)) continue;
    DispatchQuestProgress(each.questId, each.item, LocalPlayerUtils::GetStat("arqd"), 1);
  }
}

std::string_view QuestUtils::QuestFindLocDict(std::string_view typeOrItem) {
  // Types and special items share one key column, so a new special item must not reuse the text of
  // a type. Each key has to match in full.
  static constexpr std::pair<std::string_view, std::string_view> kLabels[] = {
      {TYPE_START_CRAFT, "ID_CRAFTED"},
      {TYPE_BUILDING_TYPE_UPGRADE, "ID_LEVEL"},
      {TYPE_BUILDING_LEVEL, "ID_LEVEL"},
      {TYPE_COMMANDER_LEVEL, "ID_LEVEL"},
      {TYPE_UNIT_LEVEL, "ID_LEVEL"},
      {TYPE_KILL, "ID_DEFEATED"},
      {TYPE_COLLECT, "ID_COLLECTED"},
      {TYPE_FIND, "ID_COLLECTED"},
      {TYPE_OTA_PROGRESS, "ID_COMPLETED"},
      {TYPE_CAMPAIGN_NODE, "ID_COMPLETED"},
      {TYPE_TRADE, "ID_SENT"},
      {TYPE_UNLOCK_MARCH_SLOT, "ID_UI_UNLOCKED"},
      {HARVEST_ANY, "ID_HARVEST_ANY_FIND"},
      {HUNT_ANY, "ID_HUNT_ANY_FIND"},
      {GATHER_ANY, "ID_GATHER_ANY_FIND"},
      {MINE_ANY, "ID_MINE_ANY_FIND"},
      {RESEARCH_ANY, "ID_RESEARCH_ANY_FIND"},
      {ANY_RALLY, "ID_RALLY_ANY_FIND"},
      {HUNT_RALLY, "ID_HUNT_RALLY_FIND"},
      {GATHER_RALLY, "ID_GATHER_RALLY_FIND"},
      {MINE_RALLY, "ID_MINE_RALLY_FIND"},
      {RESEARCH_RALLY, "ID_RESEARCH_RALLY_FIND"},
      {ATTACK_RALLY, "ID_ATTACK_RALLY_FIND"},
      {TYPE_REQUEST_ITEM, "ID_REQUESTS"}};
  // Many types have no entry, "Store" for example, and give an empty view. The views refer to
  // string literals, so callers may keep them.
  const auto* label = engine::Find(kLabels, typeOrItem, &std::pair<std::string_view, std::string_view>::first);
  return label ? label->second : std::string_view();
}
