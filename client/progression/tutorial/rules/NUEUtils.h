#pragma once

#include <cstdint>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/DisplayableGood.h"
#include "client/rules/progression/NUEData.h"
#include "client/ui/hud/HUDFlags.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldManager.h"

struct BuildingData;
struct CommanderData;
struct NUEModulesConfig;
struct NUEStepsConfig;

// The rules of the tutorial: which module starts when, how it continues, and what the game allows while it runs. A
// module has an id, and a reference id that the rows of both factions share; the player's record lists completed
// modules by reference id. Functions without a record as parameter use the player's own, and restrict nothing if there
// is none. Main thread.
struct NUEUtils {
  // ---- Modules, by their reference ids
  static constexpr std::string_view NUE_MODULE_REGION_PAN = "2", NUE_MODULE_COLLECT_HIDE = "4",
                                    NUE_MODULE_FIRST_CRAFT = "5", NUE_MODULE_CMDR_HEAL = "6",
                                    NUE_MODULE_FIRST_COMBAT = "10", NUE_MODULE_POST_COMBAT_1 = "11",
                                    NUE_MODULE_BUILD_WAR_HUT = "13", NUE_MODULE_WM_HARVEST = "15",
                                    NUE_MODULE_CRAFT_BLADES = "17", NUE_MODULE_UPGRADE_GUARDIAN = "18",
                                    NUE_MODULE_OPEN_GACHA = "22", NUE_MODULE_UPGRADE_ARCHERS = "23",
                                    NUE_MODULE_ON_RAILS = "24", NUE_MODULE_FIRST_QUEST = "25",
                                    NUE_MODULE_FINAL_COMBAT_PREREQ = "51", NUE_MODULE_LAST_COMBAT = "53",
                                    NUE_MODULE_HEALING_SPEEDUP = "79", NUE_MODULE_FIRST_PATROL = "86",
                                    NUE_MODULE_MARCH_RENTAL = "87", NUE_MODULE_MARCH_UNLOCK = "88",
                                    NUE_MODULE_NAME_YOURSELF = "89", NUE_MODULE_COMMANDER_HEAL = "90",
                                    NUE_MODULE_MARRIKA_DETAILS = "92", NUE_MODULE_GATE_DEFENDER = "94",
                                    NUE_MODULE_PORT_TO_LEADER = "109", NUE_MODULE_ACTION_LOCKED = "114",
                                    NUE_MODULE_SECOND_MARCH_INTRO = "115", NUE_MODULE_SECOND_MARCH = "116",
                                    NUE_MODULE_SECOND_MARCH_INFO = "117", NUE_MODULE_COMMANDER_READY_UNLOCK = "133",
                                    NUE_MODULE_HONOR = "135", NUE_MODULE_STAMINA = "136",
                                    NUE_MODULE_UNLOCK_HUNTER = "137", NUE_MODULE_TIMER_HELP = "140",
                                    NUE_MODULE_WELCOME_REQUEST = "142", NUE_MODULE_CHALLENGE_GIVERS = "146",
                                    NUE_MODULE_JOIN_RALLY = "156", NUE_MODULE_START_RALLY = "157",
                                    NUE_MODULE_DONATION = "159", NUE_MODULE_RUSH_BUILDING = "165",
                                    NUE_MODULE_UNLOCK_GATHERER = "175", NUE_MODULE_SEND_GATHER = "184",
                                    NUE_MODULE_SEND_HUNT = "185", NUE_MODULE_CAMPAIGN_LOSS_UPGRADE_UNIT = "191",
                                    NUE_MODULE_CAMPAIGN_LOSS_UPGRADE_COMMANDER = "192",
                                    NUE_MODULE_UPGRADE_GUARDIAN_2 = "207", NUE_MODULE_OPEN_GACHA_2 = "211",
                                    NUE_MODULE_CRAFT_BLADES_2 = "214", NUE_MODULE_UPGRADE_UNIT_AGAIN = "215",
                                    NUE_MODULE_CMDR_QUEST = "216", NUE_MODULE_UNLOCK_AVE = "260";
  // ---- Steps
  static constexpr std::string_view NUE_FREE_PAN_STEP_1 = "post_combat_rewards_09",
                                    NUE_AVE_UNLOCK_TEHLANI = "ave_unlock_13",
                                    NUE_AVE_UNLOCK_Kovant = "kovant_ave_unlock_13";
  static std::string StepForFaction(std::string_view stepId);  // the step's id for the player's faction

  // ---- Whether the player has left the tutorial island
  static bool IsNUEIslandComplete(const ClientContinentContext* context) {
    return context && !context->continent().IsInstancedMap();
  }
  static bool IsNUEIslandComplete() { return IsNUEIslandComplete(WorldManager::PrimaryContinentContext().get()); }
  static bool CanBaseMove(const ClientContinentContext* context) { return IsNUEIslandComplete(context); }

  // ---- Modules and steps
  static bool HasActiveModule(const NUEData* progress) { return progress && !progress->currentModule.empty(); }
  static std::int32_t GetNUEVersion(const NUEData& progress) { return progress.version ? progress.version : 1; }
  static bool IsModuleCompleted(const NUEData& progress, const NUEModulesConfig& module);  // also true if disabled
  static bool IsModuleCompleted(const NUEData& progress, std::string_view refId);
  static bool IsModuleCompleted(std::string_view refId);
  // Whether the module with that reference id is running, in the version for the player's faction.
  static bool IsRunning(const NUEData& progress, std::string_view refId);
  // Returns the id for the player's faction; "-1" if there is none.
  static std::string_view GetModuleIdByRefId(std::string_view refId);
  static std::int32_t GetIndexFromModuleId(std::string_view id);                // 24 for "24_b"; -1 if it has no number
  static const NUEStepsConfig* GetConfigForActiveNUE(const NUEData* progress);  // the step that runs, or null
  static std::string GetLastStepInModule(std::string_view moduleId);
  static std::string GetAPreviousStepId(std::string_view stepId, int count);
  // Whether the module of the first quest is running. It gives way to any other module.
  static bool IsHackyFirstQuestModule(const NUEData& progress);
  static bool CanOverrideModule(const NUEData& progress) { return IsHackyFirstQuestModule(progress); }

  // ---- Starting modules
  // Starts a module that waits for this event. Returns false if none has started.
  static bool StartModuleByGameAction(NUEData& progress, std::string_view gameAction);
  // Returns the first module that may start now, or null. Also completes modules that the player no longer needs.
  static const NUEModulesConfig* FindModuleForGameAction(const NUEData& progress, std::string_view gameAction);
  static bool HasTrigger(const NUEModulesConfig& module, std::string_view gameAction);
  // Whether the player no longer needs the module. If so, also completes it.
  static bool IsAutoCompleted(const NUEData& progress, const NUEModulesConfig& module);
  static bool MeetsRequirements(const NUEData& progress, const NUEModulesConfig& module);
  // Returns true while the player's armies or base are fighting, or a new commander is arriving. Always returns false
  // on the tutorial island.
  static bool PreventStartingNUEModule();
  static bool StartNUEModule(NUEData& progress, const std::string& moduleId);

  // ---- The player's record
  static void StartModuleClientOnly(NUEData& progress, const std::string& moduleId);  // ignores unknown modules
  static void StopActiveModule(NUEData& progress);                                    // the module may start again
  // Returns the next step. The module ends after its last step, or if `setModuleComplete` is true.
  static std::string SetStepComplete(NUEData& progress, const std::string& moduleId, std::string_view stepId,
                                     bool setModuleComplete);
  static void CompleteModule(const std::string& moduleId);  // completes the whole module, also in the backend

  // ---- Conditions on the player's state
  // Whether a condition of a module or quest is met, such as "BuildingLevel|FirePit|2". Unknown keywords count as met,
  // and wrong arguments throw. Each family adds its own conditions, see NUEStatus.
  static bool HasStatusRequirement(const NUEData* progress, std::string_view requirement);
  static bool HasStatusRequirements(const NUEData* progress, const std::vector<std::string>& requirements);
  static bool HasStatusRequirements(const std::vector<std::string>& requirements);
  static bool HasRequestsOfType(std::string_view category);          // whether others ask for help of that kind
  static std::shared_ptr<BuildingData> GetBuildingRequestingHelp();  // a building that can ask for help, or null
  static std::vector<std::shared_ptr<CommanderData>> GetPossibleRallyCommanders();
  static bool ValidateCommanderInfoWindow3(std::string_view data);

  // ---- How closely the tutorial leads the player
  static bool IsNUEOnRails(const NUEData& progress);  // whether the tutorial dictates every step
  static bool IsNUEOnRails();
  static bool IsNUEInWorldFreePan();  // whether the player may only look around the map
  static bool AllowPointingToBuildings();
  static bool AllowPointingToCraftItem() { return AllowPointingToBuildings(); }

  // ---- HUD
  static HUDVisibilityFlags GetCurrentNUEHUDVisibility(const ClientContinentContext* context, const NUEData* progress);
  static HUDCurrencyFlags GetHUDCurrencyFlags(const NUEData* progress);
  static bool ShowHUDStamina(const NUEData& progress);
  static bool ShowHUDSC(const NUEData& progress) { return IsModuleCompleted(progress, NUE_MODULE_FIRST_COMBAT); }
  static bool ShowHUDHC(const NUEData& progress) { return IsModuleCompleted(progress, NUE_MODULE_UPGRADE_ARCHERS); }
  static bool WantsEventsHUDButton();
  static bool WantsSkipCommanderList();  // whether the tutorial decides what the commanders button does

  // ---- Changes to screens and the map
  static bool WantsHiddenNueBox();        // whether to hide the speech box, because the player looks at a hex
  static bool WantsHiddenHomeBase();      // whether to hide the home base while it moves to another place
  static bool WantsSSWorshipState();      // whether the island's sacred site shows that the player has won it
  static bool WantsCloseButtonAsBack();   // whether the close button of a unit's window leads back
  static bool WantsGachaUnlockDisplay();  // whether rewards are labeled as unlocked instead of ready
  static bool WantsFreeCraftRushLabel();
  static bool WantsForcedTimerHelp();
  static bool WantsPreventRequestItemClose();
  static bool IsValidTabForNUE(Item::ItemType itemType);  // whether the item request window shows this tab
  static bool IsValidRequestItemForNUE(const Item& item);
  static bool CanAskForHelp();
  static bool CanCollectGacha();                             // whether the player may close the window with the rewards
  static bool IsUnfindableNUEItem(std::string_view itemId);  // whether it can't be found before leaving the island
  static bool IsSecondMarchRentalComplete() { return !PlayerRecord() || IsModuleCompleted(NUE_MODULE_SECOND_MARCH); }

  // ---- Lessons before the player does something for the first time
  static bool WantsHunterSentContextual(std::string_view commanderId);
  static bool WantsGatherSentContextual(std::string_view commanderId);
  static bool WantsStaminaContextual();
  static bool WantsFirstPatrolContextual() { return MayBeginNow(NUE_MODULE_FIRST_PATROL); }
  static bool WantsMarchUnlockContextual() { return MayBeginNow(NUE_MODULE_MARCH_UNLOCK); }
  static bool WantsMarchRentalContextual() { return MayBeginNow(NUE_MODULE_MARCH_RENTAL); }
  static bool WantsRenameContextual() { return MayBegin(NUE_MODULE_NAME_YOURSELF); }  // whether to ask for a name
  static bool WantsUnlockHunterContextual() { return MayBegin(NUE_MODULE_UNLOCK_HUNTER); }
  static bool WantsUnlockGathererContextual() { return MayBegin(NUE_MODULE_UNLOCK_GATHERER); }
  static bool WantsFirstHunterUnlockContextual();
  static bool WantsFirstGathererUnlockContextual();
  struct AttackLock {
    std::string moduleId, errorMessage;
  };
  // Returns why the player may not attack that kind of target yet, or nothing if they may.
  static std::optional<AttackLock> HandleAttackNUEWMObject(std::string_view configId);
  static void MarkDonationContextualComplete();

  // Returns the name of the object that a step's row means. "Troop|reed_spear" means the slot that currently shows this
  // unit.
  static std::string GetObjectName(const NUEStepsConfig& step, const std::string& name);

  // ---- Repairs after a start in the middle of a module
  // Continues the current module at a step that the player can follow, or completes it. Without `onStartup`, nothing is
  // completed. The functions below do this for single modules, and return whether the player was in the middle of them.
  static void FixupModules(NUEData& progress, bool onStartup);
  static bool FixupFirstCraft(NUEData& progress, bool onStartup);
  static bool FixupCraftBlades(NUEData& progress, bool onStartup);
  static std::string_view GetCraftBladesModule(const NUEData& progress);
  static bool FixupCompletedHarvest(NUEData& progress, bool onStartup);  // true only if the player also has the goods
  static bool FixupUpgradeCommander(NUEData& progress, bool onStartup);
  static bool MarkCompleteIfMidModule(NUEData& progress, bool onStartup, std::string_view refId,
                                      std::string_view stepId = {});
  static bool FixupUnitUpgrade(NUEData& progress, bool onStartup, std::string_view refId, std::string_view stepId,
                               std::string_view completedStepId);
  static void FixupLevelUp(const NUEData& progress, bool onStartup);

  // ---- For developers, if the backend allows it
  static void DebugMigrateOffNUEIsland(const std::string& continentId);
  static void DebugCompleteUpToModule(std::string_view moduleId);
  static void DebugQueueUnlockUnits(std::string_view stepId);

 private:
  static const NUEData* PlayerRecord();             // null if the tutorial is not enabled
  static const NUEData* RecordWithRunningModule();  // null if no module is running
  static bool IsModuleRunning(std::string_view refId);
  static bool MayBegin(std::string_view refId);
  static bool MayBeginNow(std::string_view refId);  // also requires that no module is running
  static bool IsLeavingIsland();
  static bool WantsSentContextual(std::string_view refId, std::string_view commanderId,
                                  std::initializer_list<std::string_view> actions);
};
