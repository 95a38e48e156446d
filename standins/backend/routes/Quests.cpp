// The player's quests. Commands start and complete them; what the player does in the game counts toward them.

#include "standins/backend/routes/Quests.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "client/core/data/Dot.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/QuestLog.h"
#include "client/rules/economy/CraftData.h"
#include "client/rules/progression/QuestRules.h"
#include "engine/core/Class.h"
#include "engine/core/Saturate.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Cheats.h"
#include "standins/backend/routes/Commanders.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

constexpr std::int32_t kAlwaysMet = std::numeric_limits<std::int32_t>::max();

// Returns a copy, so changes to the log are lost unless SaveQuests follows.
QuestLog QuestLogOf(const Json& player) {
  return engine::ReadRecord<QuestLog>(player["account"]["playerData"]["qLog"], "qLog");
}
// Replaces the whole stored log. A log that was read before another function saved its own would
// undo that change, so read it late and save it before calling anything that reads it again.
void SaveQuests(Json player, const QuestLog& log) {
  FindOrAddTable(player, "account.playerData").Set("qLog", engine::WriteRecord(log));
}

// Call this after SaveQuests, because the message takes the log from the stored player data. The
// deep copy keeps the message as it is now, even if the player changes later in the call.
void NotifyOfQuest(Call& call, std::string_view message, const std::string& questId) {
  call.Push("PlayerDataManager", message,
            Json::Table({{"playerData", call.player["account"]["playerData"].DeepCopy()}, {"questId", questId}}));
}

// ---- Progress

// Returns -1 if there is no such building.
std::int32_t HighestBuildingLevel(const Facts& player, std::string_view kind) {
  // Starting at -1 tells a missing building from one of level 0.
  std::int32_t highest = -1;
  for (const auto& each : player.Buildings()) {
    if (each.config->BuildingType == kind || each.config->BuildingClass == kind) {
      highest = std::max(highest, each.config->Level);
    }
  }
  return highest;
}

// For two buildings of levels 3 and 5, this returns 8 if `addsLevels` is true and 2 otherwise.
std::int32_t CountBuildings(const Facts& player, std::string_view buildingClass, bool addsLevels) {
  std::int32_t sum = 0;
  for (const auto& each : player.Buildings()) {
    if (each.config->BuildingClass == buildingClass) sum += addsLevels ? each.config->Level : 1;
  }
  return sum;
}

// Returns the highest value of the member `level` in all records for which `matches` is true.
std::int32_t HighestLevel(const Json& records, const char* level, const auto& matches) {
  std::int32_t highest = 0;
  for (const Json& each : records.Items()) {
    if (matches(each)) highest = std::max(highest, Dot::Integer(level, each));
  }
  return highest;
}

// Units are stored in a table by id and not in a list, so HighestLevel cannot read them. Units
// without an upgrade level, or no units at all, give 0.
std::int32_t HighestUnitLevel(const Json& units, std::string_view id) {
  std::int32_t highest = 0;
  for (const auto& [unit, data] : units.Members()) {
    if (id == "ANY" || id == unit) highest = std::max(highest, Dot::Integer("upgradeLevel", data));
  }
  return highest;
}

// The stored commander has just an id, so the class comes from its row. Commanders without a row
// are ignored.
std::int32_t HighestClassLevel(const Call& call, std::string_view classId) {
  return HighestLevel(call.player["account"]["commanders"], "level", [classId](const Json& each) {
    const auto* config = WorldRulesFacade::Instance().GetCommanderConfig(each["commanderId"].Text());
    return config && config->classId == classId;
  });
}

// Returns how far the player is with a requirement. Types that only the client can check count as met.
std::int32_t ProgressOf(Call& call, std::string_view type, std::string_view item) {
  const Facts player(call);
  const Json& account = call.player["account"];
  if (type == "Collect" || type == "Find" || type == "CollectAndBurn") {
    // Counts of goods can exceed 32 bits, so they stop at the limit: 3,000,000,000 becomes
    // 2,147,483,647 and does not wrap to a negative number.
    return engine::Saturate<std::int32_t>(static_cast<double>(player.CountOf(item)));
  }
  if (type == "Building") return HighestBuildingLevel(player, item);
  if (type == "BuildingCount") return CountBuildings(player, item, /*addsLevels=*/false);
  if (type == "BuildingTypeUpgrade") return CountBuildings(player, item, /*addsLevels=*/true);
  if (type == "Unit") return HighestUnitLevel(account["playerData"]["ud"], item);
  if (type == "CommanderClassLevel") return HighestClassLevel(call, item);
  if (type == "Commander") {
    return HighestLevel(account["commanders"], "level", [item](const Json& each) {
      return item.empty() || item == "ANY" || each["commanderId"].Text() == item;
    });
  }
  if (type == "Campaign") return Dot::Integer(item, account["campaign"]["state"]);
  // Types that no line above handles end here and count as met. A new type that the backend can
  // check needs its own line, or its quests could be completed at once.
  return type == "RequestItem" ? Dot::Integer("gamestats.arqd", account) : kAlwaysMet;
}

std::int32_t CountQueued(const Call& call, std::string_view recipe) {
  std::int32_t queued = 0;
  for (const Json& building : call.player["account"]["bases"][0]["buildingData"].Items()) {
    for (const Json& order : building["craftList"].Items()) {
      const std::int32_t count = Dot::Integer("numQueued", order);
      if (count != 0 && order["craftRecipeId"].Text() == recipe) queued = count;
    }
  }
  return queued;
}

// ---- Commands

const QuestsConfig* QuestConfigOf(Call& call, std::string_view questId) {
  // Rows depend on the player's faction, so an id is looked up among the quests of their own side.
  // Callers have to expect null.
  return RulesFacade::Instance().GetPlayerQuestConfigs(Facts(call).Faction()).Find(questId);
}

// A quest whose row is gone is not met. The progress is worked out at the moment of the check,
// through the function that IsFulfilled calls for an item.
bool IsMet(Call& call, const QuestData& quest) {
  const QuestsConfig* row = QuestConfigOf(call, quest.questId);
  return row &&
         QuestRules::IsFulfilled(*row, quest, [&](std::string_view item) { return ProgressOf(call, row->type, item); });
}

// Each quest can be done only once, and only on its own map: the island or the continent.
void StartQuest(Call& call, const Json& command) {
  QuestLog log = QuestLogOf(call.player);
  const QuestsConfig* config = QuestConfigOf(call, command["questId"].Text());
  // The giver in the command must be the one in the row, so the client cannot start a quest
  // through somebody else. The log of completed quests is what prevents a second run.
  if (!config || config->giverId != command["giverId"].Text() ||
      config->onNueIsland != World::IsOnIsland(call.player) || log.complete.Find(config->id) ||
      !QuestRules::MeetsPrerequisites(log, *config)) {
    return call.Refuse();
  }
  // The function supplies values from which counters can start: the queued amount of a recipe for
  // "StartCraft", and otherwise the highest level in a class. Add can still decline and return
  // null.
  QuestData* quest =
      QuestRules::Add(log, *config, config->giverId, CommandTimeMS(call, command), [&](std::string_view item) {
        return config->type == "StartCraft" ? CountQueued(call, item) : HighestClassLevel(call, item);
      });
  if (!quest) return call.Refuse();
  if (config->type == "OTAProgress") {  // the client only shows goals that have a counter
    // `quest` points into `log`, so these counters must be added before the log is saved.
    for (const std::string& goal : config->items) quest->requirements[goal] = 0;
  }
  SaveQuests(call.player, log);
  // A class may have been finished before its quest began, and nothing would report it again. The
  // log has to be saved first, because this call reads it from the player.
  CountFinishedClasses(call);
}

// Accepting does not start a quest. It marks one that is already active as viewed, and is refused
// for others.
void AcceptQuest(Call& call, const Json& command) {
  QuestLog log = QuestLogOf(call.player);
  QuestData* quest = QuestRules::FindActive(log, command["questId"].Text());
  if (!quest) return call.Refuse();
  quest->bViewed = true;
  SaveQuests(call.player, log);
  NotifyOfQuest(call, "questAccepted", quest->questId);
}

std::vector<RedeemerObject> GoodsToBurn(const QuestsConfig& config) {
  std::vector<RedeemerObject> goods;
  if (config.type != "CollectAndBurn") return goods;
  // Items and counts are paired by index up to the end of the shorter list, so an item without a
  // count costs nothing.
  for (std::size_t i = 0; i < std::min(config.items.size(), config.itemCount.size()); ++i) {
    goods.push_back({"inv", config.items[i], config.itemCount[i]});
  }
  return goods;
}

void CompleteQuest(Call& call, const Json& command) {
  QuestLog log = QuestLogOf(call.player);
  const QuestsConfig* config = QuestConfigOf(call, command["questId"].Text());
  const QuestData* quest = config ? QuestRules::FindActive(log, config->id) : nullptr;
  const QuestRules::IsMet isMet = [&](const QuestData& each) { return IsMet(call, each); };
  // Pay must stay last, because it takes the goods. The conditions stop at the first that fails,
  // so a refused quest costs nothing. For types other than "CollectAndBurn" the list of goods is
  // empty.
  if (!quest || !isMet(*quest) || !QuestRules::AreSubQuestsFulfilled(log, *config, isMet) ||
      !Pay(call, GoodsToBurn(*config))) {
    return call.Refuse();
  }
  Give(call, GoodsForSide(call, config->rewardRedeemers));
  QuestRules::Complete(log, config->id, config, CommandTimeMS(call, command));
  SaveQuests(call.player, log);
  // The id comes from the row and not from `quest`, because Complete has changed the log that
  // `quest` points into.
  NotifyOfQuest(call, "questCompleted", config->id);
}

// Marks the quest as completed without checking its requirements, taking goods or giving the
// reward. It need not be active.
void CheatQuest(Call& call, const Json& command) {
  QuestLog log = QuestLogOf(call.player);
  const QuestsConfig* config = QuestConfigOf(call, command["questId"].Text());
  if (!config) return call.Refuse();
  QuestRules::Complete(log, config->id, config, CommandTimeMS(call, command));
  SaveQuests(call.player, log);
}
// Stores an empty log, which forgets the active and the completed quests whatever quest the
// command names.
void CheatAllQuests(Call& call, const Json&) { SaveQuests(call.player, QuestLog()); }

// The client may only update counts of goods. The backend counts everything else itself.
void CompleteQuestRequirement(Call& call, const Json& command) {
  QuestLog log = QuestLogOf(call.player);
  QuestData* quest = QuestRules::FindActive(log, command["questId"].Text());
  const QuestsConfig* config = quest ? QuestConfigOf(call, quest->questId) : nullptr;
  // A counter is found only if the quest is active, still has a row and has this requirement, so a
  // client cannot add requirements of its own. The new value comes from ProgressOf and not from
  // the command.
  std::int32_t* counter = config ? quest->requirements.Find(command["reqName"].Text()) : nullptr;
  if (!counter || config->type != "Collect") return call.Refuse();
  *counter = ProgressOf(call, config->type, command["reqName"].Text());
  SaveQuests(call.player, log);
}

const Routes routes({{"POST /world/zindleCommand/Quest/Debug_CompleteQuest", DoCommand<AsDeveloper<CheatQuest>>},
                     {"POST /world/zindleCommand/Quest/Debug_ResetToQuest", DoCommand<AsDeveloper<CheatAllQuests>>},
                     {"POST /world/zindleCommand/Quest/StartQuest", DoCommand<StartQuest>},
                     {"POST /world/zindleCommand/Quest/AcceptQuest", DoCommand<AcceptQuest>},
                     {"POST /world/zindleCommand/Quest/CompleteQuest", DoCommand<CompleteQuest>},
                     {"POST /world/zindleCommand/Quest/CompleteQuestRequirement",
                      DoCommand<CompleteQuestRequirement>}});

}  // namespace

// Adds counters that running quests lack because they were started with an older version of their row. Without these
// counters, the quests would count as fulfilled. Returns whether any were missing.
static bool AddMissingCounters(Call& call, QuestLog& log) {
  bool hasAdded = false;
  for (QuestData& quest : log.active) {
    const QuestsConfig* config = QuestConfigOf(call, quest.questId);
    const QuestType* type = config ? QuestType::Find(config->type) : nullptr;
    // Types whose counters start elsewhere are left alone, because a zero would be a wrong start
    // for them.
    if (!type || type->counterStart != QuestType::CounterStart::AtZero) continue;
    for (const std::string& item : config->items) {
      // Counters that exist keep their progress. The log is changed in place, and the caller has
      // to save it.
      if (quest.requirements.Find(item)) continue;
      quest.requirements[item] = 0;
      hasAdded = true;
    }
  }
  return hasAdded;
}

void RemoveQuestsOfOtherMap(Call& call) {
  // Reads just the size of the list, which spares players without active quests the reading of the
  // whole log.
  if (call.player["account"]["playerData"]["qLog"]["active"].Size() == 0) return;
  QuestLog log = QuestLogOf(call.player);
  // This must come before the quests are sorted out. A missing counter would make a quest look
  // fulfilled, and `isLost` would then keep it.
  bool hasChanged = AddMissingCounters(call, log);
  const bool isOnIsland = World::IsOnIsland(call.player);
  const auto isOfOtherMap = [&](const QuestData& quest) {
    const QuestsConfig* config = QuestConfigOf(call, quest.questId);
    // A quest without a row has no known map, so it is kept.
    return config && config->onNueIsland != isOnIsland;
  };
  // Fulfilled quests stay, because CompleteQuest does not ask for the map and the player can still
  // collect their rewards.
  const auto isLost = [&](const QuestData& quest) { return isOfOtherMap(quest) && !IsMet(call, quest); };
  if (std::erase_if(log.active, isLost) > 0) hasChanged = true;
  for (QuestData& quest : log.active) {
    // The exchange returns the old value, so the log is saved for this just when a quest was not
    // yet marked.
    if (isOfOtherMap(quest) && !std::exchange(quest.bViewed, true)) hasChanged = true;
  }
  if (hasChanged) SaveQuests(call.player, log);
}

// Saves the log, and tells the client which quests have advanced.
static void SaveProgressSteps(Call& call, std::int64_t uid, const Json& player, const QuestLog& log,
                              const std::vector<QuestRules::ProgressStep>& steps) {
  if (steps.empty()) return;
  SaveQuests(player, log);
  Json quests = Json::List();
  Json items = Json::List();
  Json deltas = Json::List();
  // The three lists belong together: the same index in each gives the quest, the requirement and
  // the amount that was added.
  for (const auto& step : steps) {
    quests.Append(step.questId);
    items.Append(step.item);
    deltas.Append(step.count);
  }
  call.Push(uid, "PlayerDataManager", "questUpdated",
            Json::Table({{"playerData", player["account"]["playerData"].DeepCopy()},
                         {"questIds", quests},
                         {"reqNames", items},
                         {"deltas", deltas}}));
}

void CountForQuests(Call& call, std::int64_t uid, std::string_view type, std::vector<std::string> names,
                    std::int64_t count) {
  // The player who made progress may be another than the one who makes the call. For computer
  // players the record stays null, and nothing is counted.
  const Json player = IsHumanPlayer(uid) ? call.players.Find(uid) : Json();
  if (player.IsNull() || count < 1 || player["account"]["playerData"]["qLog"]["active"].Size() == 0) return;
  // Quests can ask for "ANY" in place of a certain name, so each action also counts under that
  // name.
  names.emplace_back("ANY");
  QuestLog log = QuestLogOf(player);
  const auto steps = QuestRules::CountAction(log, player["user"]["faction"].Text(), type, names,
                                             engine::Saturate<std::int32_t>(static_cast<double>(count)));
  SaveProgressSteps(call, uid, player, log, steps);
}

// Whether the player has all commanders of the class, and none of them has a next rank or level of training.
static bool IsClassFinished(const Call& call, std::string_view classId) {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  const std::string_view faction = call.player["user"]["faction"].Text();
  // The search looks for a commander that is not finished, and finding none means that the class
  // is done. This is also so if the faction has no visible commander of that class.
  return !rules.worldRules->Commanders.FindFirst([&](const CommanderConfig& row) {
    if (!row.visible || row.faction != faction || (row.classId != classId && classId != "ANY")) return false;
    const Json commander = FindCommander(call, row.id);
    return commander.IsNull() || rules.GetCommanderRankConfig(row.id, Dot::Integer("rank", commander)) ||
           rules.GetCommanderTrainingConfig(row.id, Dot::Integer("trainingLevel", commander));
  });
}

void CountFinishedClasses(Call& call) {
  // CountForQuests reads and saves its own copy of the log, so this one can become outdated during
  // the loop. It must not be saved here.
  const QuestLog log = QuestLogOf(call.player);
  for (const QuestData& quest : log.active) {
    const QuestsConfig* config = QuestConfigOf(call, quest.questId);
    // Quests that are already met are skipped, so that calling this again does not push their
    // counters further.
    if (!config || config->type != "CommanderClass" || IsMet(call, quest)) continue;
    for (const std::string& classId : config->items) {
      if (IsClassFinished(call, classId)) CountForQuests(call, call.Uid(), "CommanderClass", {classId});
    }
  }
}

void UpdateClassLevelQuests(Call& call, const std::string& classId) {
  const std::int32_t level = HighestClassLevel(call, classId);
  QuestLog log = QuestLogOf(call.player);
  std::vector<QuestRules::ProgressStep> steps;
  for (QuestData& quest : log.active) {
    const QuestsConfig* config = QuestConfigOf(call, quest.questId);
    std::int32_t* counter =
        config && config->type == "CommanderClassLevel" ? quest.requirements.Find(classId) : nullptr;
    // Counters can only rise here. Quests of another type or class have no counter and are skipped
    // too.
    if (!counter || *counter >= level) continue;
    // The step holds the difference, so it must be taken before the counter changes. With a
    // counter of 4 and a new level of 7, the client is told 3 and the counter becomes 7.
    steps.push_back({quest.questId, classId, level - *counter});
    *counter = level;
  }
  SaveProgressSteps(call, call.Uid(), call.player, log, steps);
}

}  // namespace standins
