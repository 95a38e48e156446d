/*
 * Starts, advances and completes the quests in a player's log. A table of quest types, searched by
 * name, decides whether progress is read from counters stored with the quest or from a lookup that
 * the caller passes in, and where stored counters start. Starting a quest creates its counters,
 * counted actions raise them, and the fulfilment check compares them, or the looked-up values,
 * with the counts in the quest's row. Completing a quest does not check fulfilment, so a caller
 * that needs the check must make it first.
 */
#include "client/rules/progression/QuestRules.h"

#include <algorithm>

#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/QuestLog.h"
#include "client/rules/data/WorldMapRows.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Saturate.h"

// ---- Types

namespace {

bool IsDisplayableGood(const RulesFacade& rules, std::string_view item, std::string_view) {
  return rules.rulesIndexer->displayableGoods.contains(item);
}
// An item may name a single building type or a whole class, so both columns are compared.
bool IsBuilding(const RulesFacade& rules, std::string_view item, std::string_view faction) {
  return std::ranges::any_of(rules.GetBuildingConfigForFactions(faction), [item](const BuildingConfig* row) {
    return row->BuildingType == item || row->BuildingClass == item;
  });
}
bool IsCommanderClass(const RulesFacade& rules, std::string_view item, std::string_view) {
  return rules.worldRules->CommanderClasses.Find(item) != nullptr;
}
// Names ending in "Any" stand for a group of goods, so they pass before any table is searched.
bool IsHarvest(const RulesFacade& rules, std::string_view item, std::string_view) {
  return item.ends_with("Any") || rules.GetWorldHarvestableConfig(item) || rules.GetItemConfig(item);
}

}  // namespace

const QuestType* QuestType::Find(std::string_view name) {
  using enum Measure;
  using enum CounterStart;
  // `counterStart` also matters for types that do not measure by counter. Collect and Find store
  // counters at zero, but IsFulfilled compares the looked-up value and only needs the counter to
  // exist. The table is static, so a returned row stays valid and callers may keep the pointer.
  static constexpr QuestType kTypes[] = {
      {"Kill", EachCounter, AtZero,
       [](const auto& rules, auto item, auto) {
         return item == "combat_any" || rules.worldRules->WorldNPCs.Find(item) != nullptr;
       }},
      {"WMHarvest", EachCounter, AtZero, IsHarvest},
      {"StartCraft", EachCounter, AtReachedValue,
       [](const auto& rules, auto item, auto) { return rules.GetCraftRecipeConfig(item) != nullptr; }},
      {"CommanderClass", EachCounter, AtZero, IsCommanderClass},
      {"FightForRSS", EachCounter, AtZero},
      {"WMHarvestPVP", EachCounter, AtZero},
      {"StartRally", EachCounter, AtZero},
      {"Trade", EachCounter, AtZero},
      {"Store", EachCounter, AtZero},
      {"Collect", EachItem, AtZero, IsDisplayableGood},
      {"Find", EachItem, AtZero, IsDisplayableGood},
      {"CollectAndBurn", EachItem, None, IsDisplayableGood},
      {"Building", EachItem, AtZero, IsBuilding},
      {"BuildingCount", EachItem, None, IsBuilding},
      {"BuildingTypeUpgrade", EachItem, None, IsBuilding},
      {"Unit", EachItem, None, [](const auto& rules, auto item, auto) { return rules.GetUnitConfig(item) != nullptr; }},
      {"OTAProgress", EachItem, None,
       [](const auto& rules, auto item, auto) { return rules.GetAchievementConfig(item) != nullptr; }},
      {"Commander", FirstItem, None,
       [](const auto& rules, auto item, auto) { return rules.GetCommanderConfig(item) != nullptr; }},
      {"CommanderClassLevel", FirstItem, AtReachedValue, IsCommanderClass},
      {"Campaign", FirstItem, None,
       [](const auto& rules, auto item, auto) { return rules.rules->CampaignConfig.Find(item) != nullptr; }},
      {"CommanderSkill", FirstItem, None},
      {"UnlockMarchSlot", FirstItem, None},
      {"RequestItem", FirstItem, None},
  };
  return engine::Find(kTypes, name, &QuestType::name);
}

// ---- The log

const QuestData* QuestRules::FindActive(const QuestLog& log, std::string_view questId) {
  return engine::Find(log.active, questId, &QuestData::questId);
}

QuestData* QuestRules::FindActive(QuestLog& log, std::string_view questId) {
  // `as_const` selects the const overload; without it this function would call itself forever. The
  // cast only removes the const added here, since the log was passed in as mutable.
  return const_cast<QuestData*>(FindActive(std::as_const(log), questId));
}

// ---- Starting

bool QuestRules::MeetsPrerequisites(const QuestLog& log, const QuestsConfig& config) {
  const auto isMet = [&log](const std::string& id) { return id == QuestsConfig::NO_PREREQ || log.complete.Find(id); };
  // An empty `prereq` list is met, so such a quest can start at once. An empty `altPrereq` would
  // pass in the same way and open every quest, hence the extra check.
  return std::ranges::all_of(config.prereq, isMet) ||
         (!config.altPrereq.empty() && std::ranges::all_of(config.altPrereq, isMet));
}

bool QuestRules::HasOwnCounters(std::string_view type) {
  // An unknown type yields false, like a type that relies on the lookup.
  const QuestType* row = QuestType::Find(type);
  return row && row->measure == QuestType::Measure::EachCounter;
}

QuestData* QuestRules::Add(QuestLog& log, const QuestsConfig& config, std::string_view giverId, std::int64_t nowMS,
                           const ValueLookup& reachedValue) {
  if (FindActive(log, config.id)) return nullptr;
  QuestData quest{.questId = config.id, .giverId = std::string(giverId), .ts = nowMS, .requirements = {}};
  // With an unknown type, or one whose counters start at None, `requirements` stays empty, and
  // CountAction then finds nothing to advance in this quest.
  if (const QuestType* type = QuestType::Find(config.type);
      type && type->counterStart != QuestType::CounterStart::None) {
    for (const std::string& item : config.items) {
      // For StartCraft, a player who has already reached 3 of the required 5 starts with the
      // counter at 3 and needs two more. Types that start at zero ignore such earlier progress.
      quest.requirements[item] = type->counterStart == QuestType::CounterStart::AtReachedValue ? reachedValue(item) : 0;
    }
  }
  // This must come before the record is moved into the log, because the move may empty its
  // strings. A later quest from the same giver replaces the entry.
  log.perGiver[quest.giverId] = quest.questId;
  // The pointer refers to an element of `log.active`, so don't keep it across later additions or
  // removals, which may move or erase the record.
  return &log.active.emplace_back(std::move(quest));
}

// ---- Completing

void QuestRules::RemoveActive(QuestLog& log, std::string_view questId) {
  const auto quest = std::ranges::find(log.active, questId, &QuestData::questId);
  if (quest != log.active.end()) log.active.erase(quest);
}

void QuestRules::CountCompletion(QuestLog& log, std::string_view questId, std::int64_t nowMS) {
  // The first completion creates the entry. MeetsPrerequisites and AreSubQuestsFulfilled only ask
  // whether it exists, not how often the quest was completed.
  CompletedQuestData& entry = log.complete[std::string(questId)];
  ++entry.times;
  entry.ts = nowMS;
}

void QuestRules::Complete(QuestLog& log, std::string_view questId, const QuestsConfig* config, std::int64_t nowMS) {
  const std::string id(questId);  // a copy, because `questId` may refer to the record that is erased
  RemoveActive(log, id);
  CountCompletion(log, id, nowMS);
  // The twin is only counted here; RemoveActive is not called for it. Without a config, just the
  // quest itself is counted.
  if (config && !config->twinQuest.empty()) CountCompletion(log, config->twinQuest, nowMS);
  log.ts = nowMS;
}

// ---- Progress

static std::int32_t RequiredCount(const QuestsConfig& config, std::size_t index) {
  // An item without a count requires 0, which a counter that starts at zero already meets.
  return index < config.itemCount.size() ? config.itemCount[index] : 0;
}

bool QuestRules::IsFulfilled(const QuestsConfig& config, const QuestData& quest, const ValueLookup& reachedValue) {
  const QuestType* type = QuestType::Find(config.type);
  // Without a row there is no measure to compare, so the quest passes instead of staying open
  // forever.
  if (!type) return true;
  // Items after the first are ignored. A row without items asks the lookup for an empty name, so
  // the lookup has to accept one.
  if (type->measure == QuestType::Measure::FirstItem)
    return reachedValue(config.items.empty() ? "" : config.items[0]) >= RequiredCount(config, 0);
  const bool isCounted = type->measure == QuestType::Measure::EachCounter;
  const bool isCollected = config.type == "Collect" || config.type == "Find";
  for (std::size_t i = 0; i < config.items.size(); ++i) {
    const std::string& item = config.items[i];
    const std::int32_t* counter = quest.requirements.Find(item);
    // One missing counter settles the whole quest, and later items are not checked. Earlier items
    // have already passed, because a shortfall returns false at once. This check also protects the
    // dereference of `counter` below.
    if (isCounted && !counter) {
      engine::log::Info("ignoring item={} assuming old quest id={}", item, config.id);
      return true;
    }
    if (isCollected && !counter) {
      engine::log::Info("Warning: item={} not found in requirements, allowing quest={} to be fulfilled", item,
                        quest.questId);
      return true;
    }
    // With required counts of 5 and 2 and counters at 5 and 1, the first item passes and the
    // second returns false.
    if ((isCounted ? *counter : reachedValue(item)) < RequiredCount(config, i)) return false;
  }
  return true;
}

bool QuestRules::AreSubQuestsFulfilled(const QuestLog& log, const QuestsConfig& config, const IsMet& isMet) {
  return std::ranges::all_of(config.subQuests, [&](const std::string& id) {
    const QuestData* quest = FindActive(log, id);
    // An earlier completion is enough, even if the sub-quest is active again and not yet met.
    return (quest && isMet(*quest)) || log.complete.Find(id);
  });
}

std::vector<QuestRules::ProgressStep> QuestRules::CountAction(QuestLog& log, std::string_view faction,
                                                              std::string_view type, std::span<const std::string> names,
                                                              std::int32_t count) {
  std::vector<ProgressStep> steps;
  for (QuestData& quest : log.active) {
    const QuestsConfig* config = RulesFacade::Instance().GetPlayerQuestConfigs(faction).Find(quest.questId);
    if (!config || config->type != type) continue;
    // A quest that counts several of the names advances each of those counters, and each gets its
    // own step in the result.
    for (const std::string& name : names) {
      // The sum below is formed as a double, which holds any sum of two 32-bit values exactly, and
      // only then converted back.
      std::int32_t* counter = quest.requirements.Find(name);
      if (!counter) continue;
      *counter = engine::Saturate<std::int32_t>(static_cast<double>(*counter) + count);
      steps.push_back({quest.questId, name, count});
    }
    // `steps` is still empty after a trade quest that counts none of the names, so the search goes
    // on until one has advanced.
    if (type == "Trade" && !steps.empty()) break;
  }
  return steps;
}
