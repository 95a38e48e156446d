#include <map>
#include <set>

#include "client/core/data/StringUtil.h"
#include "client/progression/tutorial/actions/StepActions.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "engine/core/Find.h"
#include "tools/content_check/Checks.h"

namespace {

using Keyword = StepActions::Keyword;

// Checks that an action or screen is known and has the right number of values. Otherwise it would do nothing, and the
// player would wait forever.
void CheckParts(const std::vector<Keyword>& keywords, std::string_view name, int parts, const std::string& location,
                Report& report) {
  const Keyword* found = engine::Find(keywords, name, &Keyword::name);
  if (!found) return report.Error("{}: unknown action or screen {}", location, name);
  if (parts >= found->minParts && parts <= found->maxParts) return;
  report.Error("{}: {} needs {} to {} values, not {}", location, name, found->minParts, found->maxParts, parts);
}

void CheckAction(std::string_view keyword, const std::string& value, const std::string& location, Report& report) {
  static const std::vector<Keyword> actions = StepActions::Keywords();
  static const std::vector<Keyword> screens = StepActions::Screens();
  if (keyword.empty()) return;
  const std::vector<std::string> parts = Hux::StringUtil::Split(value, '|');
  CheckParts(actions, keyword, static_cast<int>(parts.size()), location, report);
  if (keyword == "OpenUI" && !parts.empty()) {
    CheckParts(screens, parts.front(), static_cast<int>(parts.size()) - 1, location, report);
  }
}

// The map's menu closes when the selection is cleared or leaves the screen. If a step waits for one of its buttons and
// blocks all other clicks, the player could not open it again.
void CheckMapMenu(const NUEStepsConfig& step, const std::string& location, Report& report) {
  if (!step.clickGO.starts_with("Button ") || !step.wantsClickBlocker) return;
  const bool isKept = (engine::Contains(step.disabledFeatures, "WM_TAP") ||
                       engine::Contains(step.disabledFeatures, "ALL_GAME_ELEMENTS")) &&
                      !engine::Contains(step.enabledFeatures, "WM_TAP");
  if (!isKept || !step.lockCamera)
    report.Error("{}: waits for a button of the map's menu, but lets the menu close: disable WM_TAP and set lockCamera",
                 location);
}

// The events that the game reports to the tutorial (NUEStore::HandleGameAction). A module that waits for anything else
// never starts.
constexpr std::string_view kGameActions[] = {
    // Where the player is
    "EnterAccountSelect", "EnterRegion", "EnterWorld", "EnterCampaign", "EnterCombat", "EnterAVE", "SelectedFaction",
    "OpenUI", "AllWindowsClosed", "OnModuleComplete",
    // The player's town
    "BuildingUpgradeStarted", "BuildingUnlocked", "BuildingUpgradedAspirationalClosed", "LevelUp", "BoatComplete",
    "DeficitPackOffered", "ShieldDown", "QuestingSummaryClosed",
    // Commanders and armies
    "CommanderListPopupIntended", "CommanderNeedsHeal", "CommanderHealingNotFree", "CommanderTalentUpgradable",
    "UnlockCommander", "TroopUnlocked", "NeedsMarchRental", "NeedsMarchUnlock", "FirstPatrol", "WMSelection",
    // Battles
    "ExitCombat", "WinCombat", "LoseCombat", "WorldCombatLoss", "CampaignCombatLoss", "AVECombatLoss",
    "CampaignBoxClosed", "CampaignPanComplete",
    // Chat and alliances
    "ChatChannelChanged", "OnChatInput", "TimerHelpRequest", "ItemHelpRequest", "AllianceGift",
    // The islands of alliances
    "JoinAVE", "AvEInstanceJoined", "AvECommandersLockedIn", "AVEBuffSelect", "AvECommanderCanHeal",
    "AvETryToHealCommander", "AvETowerSelected", "AvEMiniBossSelected", "AvEMiniBossReward", "AvESupplySelected",
    "AvESupplyReward",
    // Not an event: the module also starts while the player's armies or base are in a battle
    "AlwaysRun"};

// Checks the conditions for the start of a module. An unknown status would count as fulfilled.
void CheckBeginning(const NUEModulesConfig& module, const std::string& location, Report& report) {
  for (const std::string& trigger : module.triggers) {
    if (engine::Contains(kGameActions, trigger)) continue;
    report.Error("{}.triggers: unknown event {}", location, trigger);
  }
  for (const auto* statuses : {&module.requiredStatus, &module.autoCompleteStatus}) {
    for (const std::string& status : *statuses) {
      const std::string_view keyword = std::string_view(status).substr(0, status.find('|'));
      if (!NUEStatus::Find(keyword)) report.Error("{}: unknown status {}", location, status);
    }
  }
}

}  // namespace

void CheckTutorial(const RulesFacade& rules, Report& report) {
  std::map<std::string, std::string> owners;              // the module of each step
  std::map<std::string, std::set<std::string>> factions;  // factions that have a module, by its refId
  for (const auto& [id, module] : rules.rules->NUEModules) {
    const std::string location = "NUEModules: " + id;
    if (!module.enabled) continue;
    CheckBeginning(module, location, report);
    factions[module.refId].insert(module.faction);
    for (std::string stepId = module.firstStepId; !stepId.empty();) {
      const NUEStepsConfig* step = rules.GetNUEStepsConfig(stepId);
      const auto [owner, isNew] = owners.emplace(stepId, id);
      if (!step) report.Error("{}: unknown step {}", location, stepId);
      if (!isNew) report.Error("{}: step {} already belongs to {}", location, stepId, owner->second);
      if (!step || !isNew) break;
      const std::string at = "NUESteps: " + stepId;
      CheckAction(step->enterActionType, step->enterActionValue, at + ".enterActionType", report);
      CheckAction(step->exitActionType, step->exitActionValue, at + ".exitActionType", report);
      CheckAction(step->clickActionType, step->clickActionValue, at + ".clickActionType", report);
      CheckMapMenu(*step, at, report);
      stepId = step->nextStepId;
    }
  }
  for (const auto& [refId, having] : factions) {
    if (having.contains("") || having.size() > 1) continue;
    report.Error("NUEModules: only {} players have a module with the refId {}", *having.begin(), refId);
  }
}
