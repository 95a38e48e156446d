// Repairs after a start in the middle of a module, and developer tools.

#include <algorithm>
#include <initializer_list>
#include <utility>

#include "client/army/units/LocalUnitUtils.h"
#include "client/core/runtime/Time.h"
#include "client/economy/crafting/CraftUtils.h"
#include "client/modes/GameModeCog.h"
#include "client/progression/levelups/LevelUpPopup.h"
#include "client/progression/tutorial/actions/StepTable.h"
#include "client/progression/tutorial/reactions/NUEActions.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/region/BaseManager.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "client/rules/progression/TutorialRules.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/commands/ArmyCommands.h"
#include "client/session/commands/CraftingCommands.h"
#include "client/session/commands/PlayerCommands.h"
#include "client/session/commands/TutorialCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/session/ZindleManager.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/view/Dispatcher.h"

using Hux::Zentro::Hub;

// Moves a player whose tutorial module was interrupted to a step that can still be played, or
// completes the module. FixupModules runs the repairs in a fixed order on one progress record, and
// a repair acts only when the running module or step fits it. With onStartup false no step is
// moved and no module is completed, though the two crafting repairs still collect or rush crafts.
// The functions for developers at the end send modules, steps and items to the backend in order to
// take a player off the island.
static const NUEModulesConfig* Module(std::string_view id) { return RulesFacade::Instance().GetNUEModuleConfig(id); }

// Whether this module is running, and past its first step.
static bool IsMidModule(const NUEData& progress, std::string_view refId) {
  if (!NUEUtils::IsRunning(progress, refId)) return false;
  // The row is looked up by the full id in currentModule, such as "213", while callers pass a
  // refId, such as "13". If the rules have no such row, the answer is false and the module is not
  // repaired.
  const NUEModulesConfig* module = Module(progress.currentModule);
  return module && progress.currentStep != module->firstStepId;
}

// Stops a hint that no longer applies. The backend has saved its start, and would begin every session with it.
static void DropOutdatedHint(NUEData& progress) {
  const NUEModulesConfig* module = Module(progress.currentModule);
  // Only a module that still stands at its first step is dropped, so a player who has got further
  // keeps his progress. In the test rows, module "2140" saves its start and requires a nail; at
  // "p1" without a nail it is stopped, and currentModule becomes empty.
  if (!module || !module->saveStart || progress.currentStep != module->firstStepId) return;
  if (!NUEUtils::HasStatusRequirements(&progress, module->requiredStatus)) NUEUtils::StopActiveModule(progress);
}

// Completes the island's last module if the player is already on the continent. The module can't begin again there, and
// nearly all hints require it. The backend drops it if another module is completed before it ends.
static void CompleteLastIslandModule(const NUEData& progress) {
  constexpr std::string_view kLastModule = TutorialRules::kLastIslandModule;
  if (NUEUtils::HasActiveModule(&progress) || !NUEUtils::IsNUEIslandComplete()) return;
  if (NUEUtils::IsModuleCompleted(progress, kLastModule)) return;
  // The completed list is searched by refId, but CompleteModule takes the full id, so the refId
  // has to be translated first.
  NUEUtils::CompleteModule(std::string(NUEUtils::GetModuleIdByRefId(kLastModule)));
}

// Continues after the steps that the player's training yard makes obsolete. The game may have ended before these steps
// were saved, and there can be only one yard.
static void SkipYardSteps(NUEData& progress) {
  // A module at its first step is left alone, so it still begins normally even if the yard exists.
  if (!IsMidModule(progress, NUEUtils::NUE_MODULE_BUILD_WAR_HUT) || !LocalPlayerUtils::HasBase()) return;
  const auto yards = LocalBuildingUtils::GetBuildingsOfType(BySide("YardTehlani", "YardKovant"));
  if (yards.empty()) return;
  // Level 0 leads to step 07, a higher level to step 08. Step 08 is also the one at which
  // FixupModules completes this module on startup, so a yard of level 1 ends the module in the
  // same pass.
  progress.currentStep = yards.front()->level == 0 ? BySide("build_war_hut_07", "kovant_build_arsenal_07")
                                                   : BySide("build_war_hut_08", "kovant_build_arsenal_08");
}

// Repairs edit the record in place, and completing a module can end it during this pass. Each
// repair therefore looks at the running module again instead of relying on what held at the
// beginning.
void NUEUtils::FixupModules(NUEData& progress, bool onStartup) {
  if (onStartup) {
    // The outdated hint has to go first, because CompleteLastIslandModule does nothing while a
    // module is active.
    DropOutdatedHint(progress);
    CompleteLastIslandModule(progress);
    // This must come before the check for NUE_MODULE_BUILD_WAR_HUT below, which completes the
    // module only if the step has already been moved to 08.
    SkipYardSteps(progress);
  }
  FixupFirstCraft(progress, onStartup);
  FixupCraftBlades(progress, onStartup);
  FixupCompletedHarvest(progress, onStartup);
  FixupUpgradeCommander(progress, onStartup);
  MarkCompleteIfMidModule(progress, onStartup, NUE_MODULE_COLLECT_HIDE);
  // Unlike the module above, which is completed from any step past its first, this one is
  // completed only at the named step. At step 07, for example, it goes on.
  MarkCompleteIfMidModule(progress, onStartup, NUE_MODULE_BUILD_WAR_HUT,
                          BySide("build_war_hut_08", "kovant_build_arsenal_08"));
  for (const std::string_view refId :
       {NUE_MODULE_OPEN_GACHA, NUE_MODULE_CMDR_HEAL, NUE_MODULE_MARRIKA_DETAILS, NUE_MODULE_UPGRADE_UNIT_AGAIN,
        NUE_MODULE_OPEN_GACHA_2, NUE_MODULE_CAMPAIGN_LOSS_UPGRADE_UNIT}) {
    MarkCompleteIfMidModule(progress, onStartup, refId);
  }
  // The first id is the step that has to be current, the second the step that is then recorded as
  // complete. Both are passed through StepForFaction before use.
  FixupUnitUpgrade(progress, onStartup, NUE_MODULE_UPGRADE_GUARDIAN_2, "build_training_new_08",
                   "build_training_new_10");
  FixupUnitUpgrade(progress, onStartup, NUE_MODULE_UPGRADE_GUARDIAN, "build_training_11", "build_training_12");
  FixupUnitUpgrade(progress, onStartup, NUE_MODULE_UPGRADE_ARCHERS, "upgrade_unit_06", "upgrade_unit_07");
  FixupUnitUpgrade(progress, onStartup, NUE_MODULE_UPGRADE_UNIT_AGAIN, "upgrade_unit_again_06", "upgrade_unit_07");
  // This comes last, so that it looks at the step that the other repairs have left.
  FixupLevelUp(progress, onStartup);
}

// The result says that the module is past its first step, not that it was completed. With
// onStartup false, or at a step other than stepId, it is true although nothing has changed.
bool NUEUtils::MarkCompleteIfMidModule(NUEData& progress, bool onStartup, std::string_view refId,
                                       std::string_view stepId) {
  if (!IsMidModule(progress, refId)) return false;
  // An empty stepId accepts every step past the first. With "build_war_hut_08", a player at
  // "build_war_hut_02" stays where he is.
  if (onStartup && (stepId.empty() || progress.currentStep == stepId)) CompleteModule(progress.currentModule);
  return true;
}

bool NUEUtils::FixupUnitUpgrade(NUEData& progress, bool onStartup, std::string_view refId, std::string_view stepId,
                                std::string_view completedStepId) {
  // The step must match exactly. Being somewhere in the middle of the module is not enough,
  // because only this one step is skipped.
  if (!IsRunning(progress, refId) || progress.currentStep != StepForFaction(stepId)) return false;
  if (!onStartup) return true;
  const std::string completed = StepForFaction(completedStepId);
  // This is a copy, so the id stays the same even if currentModule changes while the step is being
  // completed.
  const std::string moduleId = progress.currentModule;
  const NUEStepsConfig* step = RulesFacade::Instance().GetNUEStepsConfig(completed);
  // A save point is sent to the backend as a command, because the backend keeps such steps.
  // Another step is completed through the local record. If the rules have no row for the step,
  // nothing is changed, but the result is still true.
  if (step && step->savePoint) {
    SendCommand<Zindle::NUE::SetNUEStepComplete>(moduleId, completed, /*setModuleComplete=*/false);
  } else if (step) {
    SetStepComplete(progress, moduleId, completed, /*setModuleComplete=*/false);
  }
  return true;
}

// ---- Crafting

static std::shared_ptr<BuildingData> FindCrafter(std::string_view tehlani, std::string_view kovant) {
  if (!LocalPlayerUtils::HasBase()) return nullptr;
  const auto found = LocalBuildingUtils::GetBuildingsOfType(BySide(tehlani, kovant));
  if (found.empty()) return nullptr;
  // The crafts are brought up to the present before the callers count what is ready and what is
  // pending. Without this, a craft that ended while the player was away could still count as
  // pending.
  CraftUtils::CatchUpToNow(*found.front(), Hux::Time::NowMS());
  return found.front();
}

// Collects finished crafts. Returns false if there are none, or if they can't be collected.
static bool CollectCrafts(const BuildingData& building) {
  if (CraftUtils::GetNumReady(building) == 0 || !CraftUtils::CanCollectReadyCrafts(building)) return false;
  // HomeBase() can be dereferenced here because the building comes from FindCrafter, which returns
  // one only if the player has a base.
  SendCommand<Zindle::Crafting::CollectBuildingCrafts>(LocalPlayerUtils::HomeBase()->baseId, building.entityId);
  return true;
}

bool NUEUtils::FixupFirstCraft(NUEData& progress, bool onStartup) {
  if (!IsMidModule(progress, NUE_MODULE_FIRST_CRAFT)) return false;
  const auto building = FindCrafter("FirePit", "CrafterAKovant");
  // Finished crafts are collected first. Only if nothing could be collected, and something is
  // still pending, is the rest rushed. This also happens when onStartup is false.
  if (building && !CollectCrafts(*building) && CraftUtils::GetNumPending(*building) > 0) RushAllCrafts(*building);
  // The module is completed even if no crafter was found, so a missing building can't hold the
  // player here.
  if (onStartup) CompleteModule(progress.currentModule);
  return true;
}

std::string_view NUEUtils::GetCraftBladesModule(const NUEData& progress) {
  return progress.version < 2 ? NUE_MODULE_CRAFT_BLADES : NUE_MODULE_CRAFT_BLADES_2;
}

// Continues with the repair of the current step, or returns false if `repairOf` has none. `repairOf` lists only the
// endings of ids: steps begin with `steps`, their repairs with `repairs`.
static bool GoToRepair(NUEData& progress, const std::string& steps, const std::string& repairs,
                       std::initializer_list<std::pair<const char*, const char*>> repairOf) {
  // The whole id has to match, and the search ends at the first match, so a repaired step is not
  // repaired again. With steps "craft_rocks_new" and repairs "craft_rocks_fixup_new", the pair
  // "_05", "_2" turns "craft_rocks_new_05" into "craft_rocks_fixup_new_2".
  for (const auto& [step, repair] : repairOf) {
    if (progress.currentStep != steps + step) continue;
    progress.currentStep = repairs + repair;
    return true;
  }
  return false;
}

bool NUEUtils::FixupCraftBlades(NUEData& progress, bool onStartup) {
  constexpr std::int32_t kRequiredItems = 3;
  if (!IsMidModule(progress, GetCraftBladesModule(progress))) return false;
  // Collecting comes before the check of onStartup, so finished crafts are taken in both cases,
  // and before the items are counted below.
  if (const auto building = FindCrafter("ShamanHut", "CrafterArsenal")) CollectCrafts(*building);
  if (!onStartup) return true;
  const std::string version = progress.version > 1 ? "new" : "";
  const std::string steps = StepForFaction("craft_rocks_" + version);
  const std::string repairs = StepForFaction("craft_rocks_fixup_" + version);
  const bool hasRequiredItems =
      LocalPlayerUtils::GetInventoryCount(BySide("craft_shaman_favor", "craft_kovant_troop_a")) >= kRequiredItems;
  // Steps 04 to 06 go to their repairs however many items the player has. Only at other steps does
  // the count matter: three or more items complete the module, while two items at step 07 lead to
  // repair 4. Any other step with too few items stays as it is.
  if (GoToRepair(progress, steps, repairs, {{"_04", "_1"}, {"_05", "_2"}, {"_06", "_3"}})) return true;
  if (hasRequiredItems) {
    CompleteModule(progress.currentModule);
  } else {
    GoToRepair(progress, steps, repairs, {{"_07", "_4"}});
  }
  return true;
}

// ---- The map, commanders, levels

bool NUEUtils::FixupCompletedHarvest(NUEData& progress, bool onStartup) {
  if (!IsMidModule(progress, NUE_MODULE_WM_HARVEST)) return false;
  const bool hasGoods = LocalPlayerUtils::GetInventoryCount(BySide("wm_volcano_toxin", "wm_flashrock_white")) > 0;
  if (hasGoods && onStartup) CompleteModule(progress.currentModule);
  // Here the result depends on the goods and not only on the module. Without goods it is false,
  // and the harvest goes on from its current step.
  return hasGoods;
}

bool NUEUtils::FixupUpgradeCommander(NUEData& progress, bool onStartup) {
  if (!IsMidModule(progress, NUE_MODULE_CMDR_QUEST)) return false;
  if (!onStartup) return true;
  // Whether a repair was found doesn't matter here: a repaired step has a "cmdr_quest_fixup" id,
  // so it can't match step 11 below. A player at step 11 has no repair, and the module is
  // completed instead.
  GoToRepair(progress, StepForFaction("cmdr_quest"), StepForFaction("cmdr_quest_fixup"),
             {{"_08", "_1"}, {"_09", "_2"}, {"_10", "_3"}});
  if (progress.currentStep == StepForFaction("cmdr_quest_11")) CompleteModule(progress.currentModule);
  return true;
}

void NUEUtils::FixupLevelUp(const NUEData& progress, bool onStartup) {
  const NUEStepsConfig* step = onStartup ? GetConfigForActiveNUE(&progress) : nullptr;
  // A step that continues on "LevelUp" gets the event of a closed popup, as if the player had just
  // closed it.
  if (step && step->continueType == "LevelUp") ReactiveViewLayer::Dispatcher::Dispatch(OnLevelUpPopupClosed());
}

// ---- For developers

void NUEUtils::DebugCompleteUpToModule(std::string_view moduleId) {
  const NUEModulesConfig* module = Module(moduleId);
  if (!module) return;
  std::string ids(moduleId);
  // The walk follows the first prerequisite of each module back towards the beginning. The number
  // of rows limits it, so prerequisites that form a circle can't keep it running: with nine
  // modules it ends after nine rounds at the latest.
  for (std::size_t remaining = RulesFacade::Instance().rules->NUEModules.size(); module && remaining > 0; --remaining) {
    // A list whose first entry is empty counts as having no prerequisite, just like an empty list.
    if (module->preReqIds.empty() || module->preReqIds.front().empty()) break;
    ids += "," + module->refId;
    for (const std::string& linked : module->linkedModuleIds) ids += "," + linked;
    module = Module(module->preReqIds.front());
  }
  SendCommand<Zindle::NUE::Debug_SetNUEModuleComplete>(ids);
}

void NUEUtils::DebugQueueUnlockUnits(std::string_view stepId) {
  const NUEStepsConfig* step = RulesFacade::Instance().GetNUEStepsConfig(stepId);
  if (!step) return;
  for (const RedeemerObject& item : step->saveRedeemers) {
    // Only a redeemer of type "inv" is asked for a unit. Whatever gives an empty unit is skipped.
    const std::string_view unit = item.type == "inv" ? LocalUnitUtils::GetShardUnitId(item.data) : "";
    if (unit.empty()) continue;
    ZindleManager::QueueCommandServerOnly(
        std::make_shared<Zindle::Unit::UnlockUnits>(std::vector{std::string(unit)}, /*buyMissingIngredients=*/false));
  }
}

static void FinishMigration(const std::string& error, const std::string& lastStep) {
  // The record is fetched again, because the migration answers later and the record may be gone by
  // then.
  const auto progress = NUEDataManager::Current();
  if (!error.empty() || !progress) return;
  NUEUtils::SetStepComplete(*progress, progress->currentModule, lastStep, /*setModuleComplete=*/false);
  ReactiveViewLayer::Dispatcher::Dispatch(MigrateFinished());
  // This turns on again what DebugMigrateOffNUEIsland turned off, but only after the last step is
  // complete.
  SendCommand<Zindle::NUE::Debug_ToggleNUEEnabled>(true);
  using WylGameplay::GameModeCog;
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_MIGRATING_CONTINENT, {},
                                           WylGameplay::TransitionType::None);
}

void NUEUtils::DebugMigrateOffNUEIsland(const std::string& continentId) {
  const auto progress = NUEDataManager::Current();
  if (!progress || WylApp::NetZentroFusionCog::GetInstance()->ReleaseMode()) return;
  // A module's id is this prefix and its refId. From version 2 on, the Tehlani side gets "253" and
  // "254" and the Kovant side "1253" and "1254"; before that they are "53" and "54", or "1053" and
  // "1054".
  const std::string modulePrefix = progress->version < 2 ? BySide("", "10") : BySide("2", "12");
  SendCommand<Zindle::NUE::Debug_ToggleNUEEnabled>(false);
  DebugCompleteUpToModule(modulePrefix + "53");
  SendCommand<Zindle::NUE::Debug_SetNUEModule>(modulePrefix + "54");
  const std::string postCombatStepId = StepForFaction("post_combat_rewards_new_02");
  const std::string combatWinStepId = StepForFaction("cp_combat_win_05");
  for (const std::string& step : {postCombatStepId, combatWinStepId, StepForFaction("cp_combat_win_18")}) {
    SendCommand<Zindle::NUE::Debug_SetNUEStep>(step);
  }
  SendCommand<Zindle::Player::CheatRedeemers>("[inv:nueUnlockItem:1]", "");
  // Five shards of the first hunter, and one of each of the first units and the first power.
  SendCommand<Zindle::Player::CheatRedeemers>(
      BySide("[inv:shrd_hunter_05:5],[inv:shrd_tl_unit_thornspear:1],[inv:shrd_tl_unit_mudskipper:1],"
             "[inv:shrd_tl_unit_reedbow:1],[inv:shrd_tl_unit_thornrain:1]",
             "[inv:shrd_science_07:5],[inv:shrd_kovant_unit_rigger:1],[inv:shrd_kovant_unit_stoker:1],"
             "[inv:shrd_kovant_unit_boltgun:1],[inv:shrd_kovant_unit_smokepot:1]"),
      "");
  // The units are unlocked without buying what is missing, so the shards granted above have to
  // come first.
  DebugQueueUnlockUnits(postCombatStepId);
  DebugQueueUnlockUnits(combatWinStepId);
  const std::string lastStepId = StepForFaction("cp_combat_win_19");
  SendCommand<Zindle::NUE::Debug_SetNUEStep>(lastStepId);
  if (auto* stats = Hub::Find<Hux::Zentro::StatsManager>()) stats->ForceResetStats({});
  // The unlock commands were only queued. They are flushed here so that they go out before the
  // migration starts.
  if (auto* commands = Hub::Find<ZindleManager>()) commands->Flush();
  if (auto* world = Hub::Find<WorldManager>()) {
    world->MigrateOffNUEIsland(continentId,
                               [lastStepId](const std::string& error) { FinishMigration(error, lastStepId); });
  }
}
