#include <map>

#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "tools/content_check/Checks.h"

namespace {

// Returns whether an item that a quest asks for exists. Null for types of quests whose items are not in any table. Not
// called for "ANY", which is always valid.
using ItemCheck = bool (*)(const RulesFacade& rules, std::string_view item, std::string_view faction);

bool NamesGood(const RulesFacade& rules, std::string_view item, std::string_view) {
  return rules.rulesIndexer->displayableGoods.contains(item);
}
bool NamesBuilding(const RulesFacade& rules, std::string_view item, std::string_view faction) {
  return std::ranges::any_of(rules.GetBuildingConfigForFactions(faction), [item](const BuildingConfig* row) {
    return row->BuildingType == item || row->BuildingClass == item;
  });
}
bool NamesClass(const RulesFacade& rules, std::string_view item, std::string_view) {
  return rules.worldRules->CommanderClasses.Find(item) != nullptr;
}
bool NamesHarvest(const RulesFacade& rules, std::string_view item, std::string_view) {
  return item.ends_with("Any") || rules.GetWorldHarvestableConfig(item) || rules.GetItemConfig(item);
}

const std::map<std::string_view, ItemCheck>& QuestTypes() {
  static const std::map<std::string_view, ItemCheck> types = {
      {"Collect", &NamesGood},
      {"Find", &NamesGood},
      {"CollectAndBurn", &NamesGood},
      {"Building", &NamesBuilding},
      {"BuildingCount", &NamesBuilding},
      {"BuildingTypeUpgrade", &NamesBuilding},
      {"CommanderClass", &NamesClass},
      {"CommanderClassLevel", &NamesClass},
      {"WMHarvest", &NamesHarvest},
      {"StartCraft", [](const auto& rules, auto item, auto) { return rules.GetCraftRecipeConfig(item) != nullptr; }},
      {"Unit", [](const auto& rules, auto item, auto) { return rules.GetUnitConfig(item) != nullptr; }},
      {"Commander", [](const auto& rules, auto item, auto) { return rules.GetCommanderConfig(item) != nullptr; }},
      {"Kill", [](const auto& rules, auto item, auto) { return rules.worldRules->WorldNPCs.Find(item) != nullptr; }},
      {"Campaign",
       [](const auto& rules, auto item, auto) { return rules.rules->CampaignConfig.Find(item) != nullptr; }},
      {"OTAProgress", [](const auto& rules, auto item, auto) { return rules.GetAchievementConfig(item) != nullptr; }},
      {"FightForRSS", nullptr},
      {"WMHarvestPVP", nullptr},
      {"StartRally", nullptr},
      {"Trade", nullptr},
      {"Store", nullptr},
      {"CommanderSkill", nullptr},
      {"UnlockMarchSlot", nullptr},
      {"RequestItem", nullptr}};
  return types;
}

void CheckQuestsOf(std::string_view faction, const RulesFacade& rules, Report& report) {
  const Table<QuestsConfig>& quests = rules.GetPlayerQuestConfigs(faction);
  for (const auto& [id, quest] : quests) {
    const std::string location = fmt::format("Quests{}: {}", faction, id);
    const auto type = QuestTypes().find(quest.type);
    if (type == QuestTypes().end()) {
      report.Fault("{}.type: unknown type \"{}\"", location, quest.type);
      continue;
    }
    if (quest.items.empty() || quest.items.size() != quest.itemCount.size()) {
      report.Fault("{}.itemCount: {} counts for {} items, but each item needs one", location, quest.itemCount.size(),
                   quest.items.size());
    }
    for (const std::string& item : quest.items) {
      const bool isRight = !type->second || item == "ANY" || type->second(rules, item, faction);
      if (!isRight) report.Fault("{}.items: \"{}\" is not valid for the type {}", location, item, quest.type);
    }
    if (quest.displayName.empty() || quest.description.empty() || quest.introDialog.empty()) {
      report.Fault("{}: displayName, description or introDialog is missing", location);
    }
    if (!rules.GetRegionLocatorConfig(quest.GetSpecificGiverId())) {
      report.Fault("{}.giverId: {} has no position in the town", location, quest.GetSpecificGiverId());
    }
    for (const auto* before : {&quest.prereq, &quest.altPrereq, &quest.subQuests}) {
      for (const std::string& other : *before) {
        if (other != QuestsConfig::NO_PREREQ && !quests.Find(other))
          report.Fault("{}: unknown quest {}", location, other);
      }
    }
  }
}

}  // namespace

void CheckQuests(const RulesFacade& rules, Report& report) {
  for (const char* faction : {"Tehlani", "Kovant"}) CheckQuestsOf(faction, rules, report);
}
