/*
 * Answers questions about a player's quests and changes the quest log that the caller passes in.
 * Log operations mostly add the rules of the player's faction or the current time and leave the
 * work to QuestRules. Progress has two sources: counters stored in an active quest, and values
 * worked out on demand from buildings, units, commanders and items. CurrentValue supplies the
 * number to show, and GetReachedValue adapts it for comparison and reaches QuestRules as a
 * callback from IsQuestFulfilled. The table at the end offers some of these checks as named
 * conditions on the local player's own log.
 */
#include "client/progression/quests/model/QuestUtils.h"

#include <algorithm>
#include <limits>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/units/LocalUnitUtils.h"
#include "client/core/runtime/Time.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/events/AchievementUtils.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/region/data/BaseData.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/QuestLog.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/progression/QuestRules.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerData.h"
#include "client/ui/items/LocalItemUtils.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

// Asks for the faction's table on each call instead of keeping it. A quest id that only another
// faction has is not found in it, so callers of Find must expect null.
static const Table<QuestsConfig>& QuestRows() {
  return RulesFacade::Instance().GetPlayerQuestConfigs(LocalPlayerUtils::Faction());
}

const QuestsConfig* QuestUtils::ConfigOf(std::string_view questId) {
  return RulesFacade::Instance().GetQuestsConfig(questId, LocalPlayerUtils::Faction());
}

// ---- Quest log

const QuestData* QuestUtils::GetActiveQuestData(const QuestLog& questLog, std::string_view questId) {
  return QuestRules::FindActive(questLog, questId);
}
QuestData* QuestUtils::GetActiveQuestData(QuestLog& questLog, std::string_view questId) {
  return QuestRules::FindActive(questLog, questId);
}

bool QuestUtils::IsQuestActive(const QuestLog& questLog, std::string_view questId) {
  return GetActiveQuestData(questLog, questId) != nullptr;
}

// Acceptance is stored in the active quest itself, so a quest that has left the active list counts
// as not accepted, even if it was completed.
bool QuestUtils::IsQuestAccepted(const QuestLog& questLog, std::string_view questId) {
  const QuestData* quest = GetActiveQuestData(questLog, questId);
  return quest && quest->bViewed;
}

bool QuestUtils::IsQuestCompleted(const QuestLog& questLog, std::string_view questId) {
  // The entry alone marks the completion; what it holds is not looked at.
  return questLog.complete.Find(questId) != nullptr;
}

// Searches the stored counters, not the items in the rules. Find yields a pointer, so a counter
// that stands at 0 matches as well.
const QuestData* QuestUtils::GetQuestWithItemRequirement(const QuestLog& questLog, std::string_view item) {
  return engine::FindIf(questLog.active, [item](const QuestData& each) { return each.requirements.Find(item); });
}

// Hands back a copy of the id, which stays valid when the log changes afterwards.
std::string QuestUtils::GetQuestIdForQuestGiver(const QuestLog& questLog, std::string_view giverId) {
  const QuestData* quest = engine::Find(questLog.active, giverId, &QuestData::giverId);
  return quest ? quest->questId : std::string();
}

// Returns how many items of a recipe are on order. A new quest starts with this count, so earlier orders count, too. If
// several workshops make the same item, only the last one is considered.
static std::int32_t CountQueued(std::string_view recipe) {
  std::int32_t queuedCount = 0;
  for (const auto& workshop : LocalBuildingUtils::GetBuildingsOfClass(BuildingConfig::CRAFTING)) {
    if (!workshop->craftList) continue;
    for (const CraftData& order : *workshop->craftList) {
      // Assigns instead of adding, and skips orders with nothing queued so that they cannot wipe
      // out an earlier count: 5 followed by 0 stays 5, but 5 followed by 2 becomes 2.
      if (order.craftRecipeId == recipe && order.numQueued != 0) queuedCount = order.numQueued;
    }
  }
  return queuedCount;
}

QuestData* QuestUtils::AddQuest(QuestLog& questLog, std::string_view questId, std::string_view giverId,
                                std::int64_t nowMS) {
  if (IsQuestActive(questLog, questId)) return nullptr;
  const QuestsConfig* config = ConfigOf(questId);
  if (!config) return nullptr;
  const bool isCraft = config->type == TYPE_START_CRAFT;
  // Supplies the starting value for an item. Only StartCraft reads the workshops; any other type
  // gets the highest level of a commander class, with the item taken as the class.
  return QuestRules::Add(questLog, *config, giverId, nowMS, [isCraft](std::string_view item) {
    return isCraft ? CountQueued(item) : CommanderUtils::GetHighestCommanderClassLevel(item);
  });
}

// Does nothing if the quest is not active.
void QuestUtils::SetQuestAccepted(QuestLog& questLog, std::string_view questId) {
  if (QuestData* quest = GetActiveQuestData(questLog, questId)) quest->bViewed = true;
}

void QuestUtils::CompleteQuest(QuestLog& questLog, std::string_view questId) {
  // The row is a pointer and is null if the faction's table lacks the quest, so
  // QuestRules::Complete can be called without one.
  QuestRules::Complete(questLog, questId, QuestRows().Find(questId), Hux::Time::NowMS());
}

void QuestUtils::RemoveActiveQuest(QuestLog& questLog, std::string_view questId) {
  QuestRules::RemoveActive(questLog, questId);
}

void QuestUtils::IncrementCompletionData(QuestLog& questLog, std::string_view questId) {
  QuestRules::CountCompletion(questLog, questId, Hux::Time::NowMS());
}

void QuestUtils::RefreshQuestUpdateTimestamp(QuestLog& questLog) { questLog.ts = Hux::Time::NowMS(); }

void QuestUtils::UpdateRequirements(QuestLog& questLog, std::string_view beastId, std::int32_t killCount) {
  for (QuestData& quest : questLog.active) {
    // Find is needed here because indexing would create the counter in every active quest, and
    // GetQuestWithItemRequirement would then match them all. Each quest that has the counter gets
    // the full increase, with no upper limit: counters of 1 and 4 become 3 and 6 after 2 kills.
    if (std::int32_t* counter = quest.requirements.Find(beastId)) *counter += killCount;
  }
}

void QuestUtils::UpdateCombatRequirement(QuestLog& questLog, QuestCombatType type, std::int32_t killCount) {
  // The enumerator's name is the key of the counter, so renaming an enumerator would stop the
  // counting for quests that hold the old name.
  UpdateRequirements(questLog, engine::EnumName(type), killCount);
}

// ---- Progress

std::int32_t QuestUtils::GetSumLevelsOfBuildingClass(std::string_view buildingClass) {
  // Two buildings of levels 2 and 3 give 5; a class without buildings gives 0.
  std::int32_t sum = 0;
  for (const auto& building : LocalBuildingUtils::GetBuildingsOfClass(buildingClass)) sum += building->level;
  return sum;
}

// The negative result keeps a missing building apart from one of level 0. GetReachedValue depends
// on this difference, while CurrentValue turns it into 0.
static std::int32_t LevelOf(const LocalBuildingUtils::Building& building) {
  return building ? building->Config()->Level : -1;  // -1: there is none
}

static std::int32_t UnitLevelOf(std::string_view unit) {
  if (unit != QuestUtils::UNIT_ANY) return LocalUnitUtils::GetUnitLevel(unit);
  // Any unit will do, so the best one decides. A player without units gets 0.
  std::int32_t highest = 0;
  for (const auto& each : LocalPlayerUtils::UnitData()) {
    highest = std::max(highest, LocalUnitUtils::GetUpgradeLevelAtTime(each.row));
  }
  return highest;
}

static std::int32_t CommanderLevelOf(std::string_view commander) {
  // An empty name means any commander, just like QUEST_ANY. In both cases the highest level
  // counts.
  const bool isAny = commander.empty() || commander == QuestUtils::QUEST_ANY;
  const auto found = isAny ? CommanderUtils::GetHighestLevelCommander() : CommanderUtils::GetCommanderData(commander);
  return found ? found->level : 0;
}

// Returns the current value of a requirement that has no counter.
static std::int32_t CurrentValue(std::string_view type, std::string_view item) {
  // These types look at what the player holds at the moment, so spending the items lowers the
  // value again.
  if (type == QuestUtils::TYPE_COLLECT || type == QuestUtils::TYPE_FIND || type == QuestUtils::TYPE_COLLECT_BURN) {
    return LocalItemUtils::GetItemCount(item);
  }
  if (type == QuestUtils::TYPE_UNIT_LEVEL) return UnitLevelOf(item);
  if (type == QuestUtils::TYPE_BUILDING_LEVEL) {
    // Takes the lower of the two levels. The outer max lifts the -1 of a missing building to 0, so
    // the result is never negative.
    return std::max(0, std::min(LevelOf(LocalBuildingUtils::GetHighestLevelBuildingOfType(item)),
                                LevelOf(LocalBuildingUtils::GetHighestLevelBuildingOfClass(item))));
  }
  if (type == QuestUtils::TYPE_BUILDING_COUNT) {
    return static_cast<std::int32_t>(LocalBuildingUtils::GetBuildingsOfClass(item).size());
  }
  if (type == QuestUtils::TYPE_BUILDING_TYPE_UPGRADE) return QuestUtils::GetSumLevelsOfBuildingClass(item);
  if (type == QuestUtils::TYPE_COMMANDER_LEVEL) return CommanderLevelOf(item);
  if (type == QuestUtils::TYPE_COMMANDER_CLASS_LEVEL) return CommanderUtils::GetHighestCommanderClassLevel(item);
  if (type == QuestUtils::TYPE_COMMANDER_SKILL_LEVEL) return CommanderUtils::GetCommanderSkillHighestLevel(item);
  if (type == QuestUtils::TYPE_CAMPAIGN_NODE) {
    // The campaign manager may not exist; the node then counts as 0.
    const CampaignManager* campaign = CampaignManager::Instance();
    return campaign ? campaign->GetNodeValue(item) : 0;
  }
  if (type == QuestUtils::TYPE_UNLOCK_MARCH_SLOT) return ClientCommanderUtils::GetNumUnlockedMarches();
  // Types without a branch of their own end here with 0, so a new type that has no counter needs
  // its own line above.
  return type == QuestUtils::TYPE_REQUEST_ITEM ? LocalPlayerUtils::GetStat("arqd") : 0;
}

// Like `CurrentValue`, but returns the value to compare with the required count, which may differ from the one on
// display.
std::int32_t QuestUtils::GetReachedValue(std::string_view type, std::string_view item) {
  // No required count can exceed this value, so returning it satisfies every comparison of the
  // form "reached at least".
  constexpr std::int32_t kFulfilled = std::numeric_limits<std::int32_t>::max();
  if (type == TYPE_BUILDING_LEVEL) {
    const std::int32_t ofType = LevelOf(LocalBuildingUtils::GetHighestLevelBuildingOfType(item));
    const std::int32_t ofClass = LevelOf(LocalBuildingUtils::GetHighestLevelBuildingOfClass(item));
    // With both lookups successful the lower level counts, so 3 and 2 give 2. If one fails, its -1
    // must not win, so max picks the other: 3 and -1 give 3. Only if both fail is the result -1,
    // which is below even a required count of 0.
    return ofType < 0 || ofClass < 0 ? std::max(ofType, ofClass) : std::min(ofType, ofClass);
  }
  // This applies to an empty item only. With QUEST_ANY, a player who has no commander gets 0 from
  // CurrentValue instead.
  if (type == TYPE_COMMANDER_LEVEL && item.empty() && !CommanderUtils::GetHighestLevelCommander()) return kFulfilled;
  // Leaves one march out of the comparison: with 3 unlocked marches the value is 2, so a required
  // count of 2 is met, while CurrentValue still says 3.
  if (type == TYPE_UNLOCK_MARCH_SLOT) return CurrentValue(type, item) - 1;
  if (type == TYPE_OTA_PROGRESS) {
    const AchievementConfig* goal = RulesFacade::Instance().GetAchievementConfig(item);
    const auto progress = AchievementUtils::GetAchievementProgress(item);
    // A goal that the rules lack, or one without progress, counts as reached. Both null checks
    // must stay ahead of IsReached, which gets the dereferenced values.
    return !goal || !progress || AchievementUtils::IsReached(*progress, *goal) ? kFulfilled : -1;
  }
  return CurrentValue(type, item);
}

// A quest without a row in the faction's table is never fulfilled. The callback ties the quest's
// type to each item that QuestRules asks about.
bool QuestUtils::IsQuestFulfilled(const QuestData& quest) {
  const QuestsConfig* config = QuestRows().Find(quest.questId);
  return config && QuestRules::IsFulfilled(
                       *config, quest, [config](std::string_view item) { return GetReachedValue(config->type, item); });
}

// Needs the quest in the active list, so a quest that is completed and no longer active yields
// false.
bool QuestUtils::IsMainQuestFulfilled(const QuestLog& questLog, std::string_view questId) {
  const QuestData* quest = GetActiveQuestData(questLog, questId);
  return quest && IsQuestFulfilled(*quest);
}

bool QuestUtils::AreSubQuestsFulfilled(const QuestLog& questLog, std::string_view questId) {
  const QuestsConfig* config = QuestRows().Find(questId);
  // An unknown quest has no sub-quests to wait for and passes here. The two-argument
  // IsQuestFulfilled still rejects it, because the main quest's check fails without a row.
  return !config || QuestRules::AreSubQuestsFulfilled(questLog, *config,
                                                      [](const QuestData& quest) { return IsQuestFulfilled(quest); });
}

bool QuestUtils::IsQuestFulfilled(const QuestLog& questLog, std::string_view questId) {
  return IsMainQuestFulfilled(questLog, questId) && AreSubQuestsFulfilled(questLog, questId);
}

bool QuestUtils::HasSubQuests(const QuestLog& /*questLog*/, std::string_view questId) {
  const QuestsConfig* config = QuestRows().Find(questId);
  return config && !config->subQuests.empty();
}

bool QuestUtils::IsSubQuestActive(const QuestLog& questLog, std::string_view questId) {
  // HasSubQuests must come first: it proves that the row exists and that the list has a first
  // element, which At and front() need.
  return HasSubQuests(questLog, questId) && IsQuestActive(questLog, QuestRows().At(questId).subQuests.front());
}

bool QuestUtils::IsCollectQuestRequirementFulfilled(QuestData& quest, std::size_t reqIndex) {
  const QuestsConfig* config = QuestRows().Find(quest.questId);
  // The two lists may differ in length, and only indices present in both are usable: with two
  // items and one count, only index 0 passes.
  if (!config || reqIndex >= std::min(config->items.size(), config->itemCount.size())) return false;
  // This is why the quest is not const: the call leaves a trace in it, by which
  // GetQuestWithItemRequirement can find the quest.
  quest.requirements[config->items[reqIndex]];  // creates the counter
  return LocalItemUtils::GetItemCount(config->items[reqIndex]) >= config->itemCount[reqIndex];
}

// A stored counter wins over anything worked out now. Without one, types that count for themselves
// show 0, and the rest ask CurrentValue. An index past the end leaves the item empty instead of
// failing.
std::int32_t QuestUtils::GetQuestItemProgress(const QuestsConfig* config, const QuestData* quest, std::size_t itemNum) {
  if (!config || !quest) return 0;
  std::string item = itemNum < config->items.size() ? config->items[itemNum] : std::string();
  const std::int32_t* counter = item.empty() ? nullptr : quest->requirements.Find(item);
  if (counter) return *counter;
  if (QuestRules::HasOwnCounters(config->type)) {
    engine::log::Info("ignoring item={} assuming old quest id={}", item, config->id);
    return 0;
  }
  // This type shows its first item whatever the index: with the single item "Warrior", index 1
  // still shows the level for "Warrior".
  if (config->type == TYPE_COMMANDER_CLASS_LEVEL) item = config->items.empty() ? "" : config->items.front();
  return CurrentValue(config->type, item);
}

std::int32_t QuestUtils::GetNumActiveBaseQuestsCompleted(const QuestLog& questLog) {
  return static_cast<std::int32_t>(std::ranges::count_if(questLog.active, [&](const QuestData& quest) {
    // Counts quests that are fulfilled, sub-quests included, but still in the active list. Givers
    // with "World" in their id are left out.
    return !engine::ContainsText(quest.giverId, "World") && IsQuestFulfilled(questLog, quest.questId);
  }));
}

// ---- Available quests

bool QuestUtils::CanStartQuest(const QuestLog& questLog, std::string_view questId) {
  const QuestsConfig* config = QuestRows().Find(questId);
  // The inequality splits quests into two phases: those marked onNueIsland can start only until
  // the island is complete, all others only afterwards. A required status is checked only if the
  // row names one.
  return config && QuestRules::MeetsPrerequisites(questLog, *config) &&
         config->onNueIsland != NUEUtils::IsNUEIslandComplete() &&
         (config->requiredStatus.empty() || NUEUtils::HasStatusRequirements(config->requiredStatus));
}

std::vector<std::string> QuestUtils::GetAvailableQuests(const QuestLog& questLog, std::string_view giverId) {
  std::vector<std::string> available;
  // The result keeps the order of the table, and GetNextAvailableQuest relies on it to know which
  // quest follows which. A quest completed once is not listed again.
  for (const auto& [id, config] : QuestRows()) {
    if (config.giverId == giverId && !IsQuestCompleted(questLog, id) && !IsQuestActive(questLog, id) &&
        CanStartQuest(questLog, id)) {
      available.push_back(id);
    }
  }
  return available;
}

std::string QuestUtils::GetNextAvailableQuest(const QuestLog& questLog, std::string_view giverId) {
  const std::vector<std::string> available = GetAvailableQuests(questLog, giverId);
  if (available.empty()) return {};
  const std::string* lastQuestId = questLog.perGiver.Find(giverId);
  const auto lastPosition = lastQuestId ? std::ranges::find(available, *lastQuestId) : available.end();
  // With X, Y and Z available, a last quest of Y leads to Z, while Z, or one no longer in the
  // list, leads back to X. The test against end() must come before the step to the next element.
  return lastPosition == available.end() || lastPosition + 1 == available.end() ? available.front()
                                                                                : *(lastPosition + 1);
}

const QuestData* QuestUtils::GetNextActive() {
  const auto player = LocalPlayerUtils::PlayerData();
  if (!player) return nullptr;
  // The order of the givers decides, not the order of the log. The result points into the player's
  // log, so don't hold on to it across changes to the active quests.
  for (const QuestGiversConfig* giver : RulesFacade::Instance().GetQuestGivers(LocalPlayerUtils::Faction())) {
    const std::string questId = GetQuestIdForQuestGiver(player->qLog, giver->id);
    if (!questId.empty()) return GetActiveQuestData(std::as_const(player->qLog), questId);
  }
  return nullptr;
}

// ---- Conditions for the tutorial and quests

static const NUEStatus questStatus[] = {
    {"QuestComplete",
     [](NUEStatus::Requirement requirement) {
       // The log is read when the condition is evaluated, not when this table is built, so the
       // table can exist before the player's record does.
       return QuestUtils::IsQuestCompleted(LocalPlayerUtils::QuestLog(), requirement.Text());
     }},
    {"QuestFulfilled",
     [](NUEStatus::Requirement requirement) {
       const auto& log = LocalPlayerUtils::QuestLog();
       // A completion entry switches this condition off, even while the same quest is active and
       // fulfilled again.
       return QuestUtils::IsQuestFulfilled(log, requirement.Text()) &&
              !QuestUtils::IsQuestCompleted(log, requirement.Text());
     }},
    {"ActiveQuest", [](NUEStatus::Requirement requirement) {
       return QuestUtils::IsQuestActive(LocalPlayerUtils::QuestLog(), requirement.Text());
     }}};
