/*
 * Checks the quests of both factions against the rules: the type must be known, items and counts
 * must fit together, texts must be present, the giver needs a position, and the quests it names
 * must exist. Each faction has its own table, so a quest can only refer to quests of the same
 * faction. Checking goes on after an error, except that an unknown type ends the checks of that
 * quest.
 */
#include "client/rules/data/GameData.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/Factions.h"
#include "client/rules/progression/QuestRules.h"
#include "tools/content_check/Checks.h"

namespace {

void CheckQuestsOf(std::string_view faction, const RulesFacade& rules, Report& report) {
  const Table<QuestsConfig>& quests = rules.GetPlayerQuestConfigs(faction);
  for (const auto& [id, quest] : quests) {
    const std::string location = fmt::format("Quests{}: {}", faction, id);
    const QuestType* type = QuestType::Find(quest.type);
    if (!type) {
      report.Error("{}.type: unknown type \"{}\"", location, quest.type);
      continue;
    }
    if (quest.items.empty() || quest.items.size() != quest.itemCount.size()) {
      report.Error("{}.itemCount: {} counts for {} items, but each item needs one", location, quest.itemCount.size(),
                   quest.items.size());
    }
    for (const std::string& item : quest.items) {
      // A type without an exists function accepts any item. That test comes first, because calling
      // an empty function would fail.
      const bool isRight = !type->exists || item == "ANY" || type->exists(rules, item, faction);
      if (!isRight) report.Error("{}.items: \"{}\" is not valid for the type {}", location, item, quest.type);
    }
    if (quest.displayName.empty() || quest.description.empty() || quest.introDialog.empty()) {
      report.Error("{}: displayName, description or introDialog is missing", location);
    }
    if (!rules.GetRegionLocatorConfig(quest.GetSpecificGiverId())) {
      report.Error("{}.giverId: {} has no position in the town", location, quest.GetSpecificGiverId());
    }
    for (const auto* before : {&quest.prereq, &quest.altPrereq, &quest.subQuests}) {
      for (const std::string& other : *before) {
        if (other != QuestsConfig::NO_PREREQ && !quests.Find(other))
          report.Error("{}: unknown quest {}", location, other);
      }
    }
  }
}

}  // namespace

void CheckQuests(const RulesFacade& rules, Report& report) {
  for (const char* faction : {Factions::Tehlani, Factions::Kovant}) CheckQuestsOf(faction, rules, report);
}
