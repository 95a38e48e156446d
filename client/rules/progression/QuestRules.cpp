#include "client/rules/progression/QuestRules.h"

#include <algorithm>

#include "client/rules/data/GameData.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/QuestLog.h"
#include "engine/core/Log.h"
#include "engine/core/Saturate.h"

const QuestData* QuestRules::FindActive(const QuestLog& log, std::string_view questId) {
  const auto found = std::ranges::find(log.active, questId, &QuestData::questId);
  return found == log.active.end() ? nullptr : &*found;
}

QuestData* QuestRules::FindActive(QuestLog& log, std::string_view questId) {
  return const_cast<QuestData*>(FindActive(std::as_const(log), questId));
}

// ---- Starting

bool QuestRules::MeetsPrerequisites(const QuestLog& log, const QuestsConfig& config) {
  const auto isMet = [&log](const std::string& id) { return id == QuestsConfig::NO_PREREQ || log.complete.Find(id); };
  return std::ranges::all_of(config.prereq, isMet) ||
         (!config.altPrereq.empty() && std::ranges::all_of(config.altPrereq, isMet));
}

bool QuestRules::IsCounted(std::string_view type) {
  constexpr std::string_view kCounted[] = {"Kill",  "WMHarvest", "FightForRSS", "WMHarvestPVP",  "StartRally",
                                           "Trade", "Store",     "StartCraft",  "CommanderClass"};
  return std::ranges::find(kCounted, type) != std::end(kCounted);
}

QuestData* QuestRules::Add(QuestLog& log, const QuestsConfig& config, std::string_view giverId, std::int64_t nowMS,
                           const Reached& reached) {
  if (FindActive(log, config.id)) return nullptr;
  QuestData quest{.questId = config.id, .giverId = std::string(giverId), .ts = nowMS, .requirements = {}};
  const std::string_view type = config.type;
  const bool startsAhead = type == "StartCraft" || type == "CommanderClassLevel";
  if (startsAhead || IsCounted(type) || type == "Collect" || type == "Find" || type == "Building" ||
      type == "OTAProgress") {
    for (const std::string& item : config.items) {
      quest.requirements[item] = startsAhead ? reached(item) : 0;
    }
  }
  log.perGiver[quest.giverId] = quest.questId;
  return &log.active.emplace_back(std::move(quest));
}

// ---- Completing

static void CountCompletion(QuestLog& log, std::string_view questId, std::int64_t nowMS) {
  CompletedQuestData& entry = log.complete[std::string(questId)];
  ++entry.times;
  entry.ts = nowMS;
}

void QuestRules::Complete(QuestLog& log, std::string_view questId, const QuestsConfig* config, std::int64_t nowMS) {
  const std::string id(questId);  // a copy, as `questId` may refer to the record that is erased
  const auto quest = std::ranges::find(log.active, id, &QuestData::questId);
  if (quest != log.active.end()) log.active.erase(quest);
  CountCompletion(log, id, nowMS);
  if (config && !config->twinQuest.empty()) CountCompletion(log, config->twinQuest, nowMS);
  log.ts = nowMS;
}

// ---- Progress

namespace {

enum class Wants { EachCounter, EachItem, FirstItem, Nothing };

Wants WantsOf(std::string_view type) {
  if (QuestRules::IsCounted(type)) return Wants::EachCounter;
  constexpr std::string_view kEach[] = {"Collect",  "Find",          "CollectAndBurn",      "Unit",
                                        "Building", "BuildingCount", "BuildingTypeUpgrade", "OTAProgress"};
  constexpr std::string_view kFirst[] = {"Commander", "CommanderClassLevel", "CommanderSkill",
                                         "Campaign",  "UnlockMarchSlot",     "RequestItem"};
  if (std::ranges::find(kEach, type) != std::end(kEach)) return Wants::EachItem;
  return std::ranges::find(kFirst, type) != std::end(kFirst) ? Wants::FirstItem : Wants::Nothing;
}

std::int32_t CountOf(const QuestsConfig& config, std::size_t index) {
  return index < config.itemCount.size() ? config.itemCount[index] : 0;
}

}  // namespace

bool QuestRules::IsFulfilled(const QuestsConfig& config, const QuestData& quest, const Reached& reached) {
  const Wants wants = WantsOf(config.type);
  if (wants == Wants::Nothing) return true;
  if (wants == Wants::FirstItem) return reached(config.items.empty() ? "" : config.items[0]) >= CountOf(config, 0);
  const bool isCollected = config.type == "Collect" || config.type == "Find";
  for (std::size_t i = 0; i < config.items.size(); ++i) {
    const std::string& item = config.items[i];
    const std::int32_t* counter = quest.requirements.Find(item);
    if (wants == Wants::EachCounter && !counter) {
      engine::log::Info("ignoring item={} assuming old quest id={}", item, config.id);
      return true;
    }
    if (isCollected && !counter) {
      engine::log::Info("Warning: item={} not found in requirements, allowing quest={} to be fulfilled", item,
                        quest.questId);
      return true;
    }
    if ((wants == Wants::EachCounter ? *counter : reached(item)) < CountOf(config, i)) return false;
  }
  return true;
}

bool QuestRules::AreSubQuestsFulfilled(const QuestLog& log, const QuestsConfig& config, const IsMet& isMet) {
  return std::ranges::all_of(config.subQuests, [&](const std::string& id) {
    const QuestData* quest = FindActive(log, id);
    return (quest && isMet(*quest)) || log.complete.Find(id);
  });
}

std::vector<QuestRules::Step> QuestRules::Count(QuestLog& log, std::string_view faction, std::string_view type,
                                                std::span<const std::string> names, std::int32_t count) {
  std::vector<Step> steps;
  for (QuestData& quest : log.active) {
    const QuestsConfig* config = RulesFacade::Instance().GetPlayerQuestConfigs(faction).Find(quest.questId);
    if (!config || config->type != type) continue;
    for (const std::string& name : names) {
      std::int32_t* counter = quest.requirements.Find(name);
      if (!counter) continue;
      *counter = engine::Saturate<std::int32_t>(static_cast<double>(*counter) + count);
      steps.push_back({quest.questId, name, count});
    }
    if (type == "Trade" && !steps.empty()) break;
  }
  return steps;
}
