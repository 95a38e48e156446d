#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/army/CommanderManager.h"
#include "client/army/map/ArmyActions.h"
#include "client/army/march/MarchActions.h"
#include "client/combat/hud/CombatActions.h"
#include "client/combat/session/CombatManager.h"
#include "client/progression/tutorial/reactions/NUEActions.h"
#include "client/progression/tutorial/store/NUEState.h"
#include "client/region/BaseManager.h"
#include "client/region/BuildingActions.h"
#include "client/region/relocation/BaseMoveActions.h"
#include "client/sdk/social/InvitesManager.h"
#include "client/session/logs/LogData.h"
#include "client/ui/view/Listening.h"
#include "client/ui/view/Store.h"
#include "client/ui/window/WindowInfo.h"
#include "client/world/data/WorldActions.h"

struct CampaignMarchBuilderOpened;
struct NUEStepsConfig;
struct OpenedCommanderInfoPopup;
namespace ArmySelect {
struct TryToHealCommander;
}

// Runs the tutorial. Events in the game start its modules. A module consists of steps, each of which does something at
// its start, waits for what its row says, and does something at its end. While a step runs, it decides what the HUD,
// the camera and the rest of the game show and allow. The player's progress changes here immediately; the backend is
// only notified of steps that save it.
//
// NUEStore.cpp has the modules and steps, NUEStoreModes.cpp the game modes and windows, tutorial/reactions the
// reactions to other events, and tutorial/actions the actions of steps.
class NUEStore : public ReactiveViewLayer::Store<NUEStore, NUEState>, public Hux::Listening {
 public:
  NUEStore();

  void Startup();  // called when a session begins; resets everything

  // ---- Modules; without a tutorial, these functions do nothing
  bool StartNUEModule(std::string_view refId);         // returns whether it has started
  bool HandleGameAction(std::string_view gameAction);  // reports an event; returns whether it has started a module
  void StartNUEStep();                                 // runs the step's first action, possibly again
  void AdvanceNUE(bool setModuleComplete = false);     // ends the step, or the whole module
  // Ends the step if it waits for this type and value. An empty value always matches.
  void AdvanceForContinueType(std::string_view type, std::string_view value = {});
  // Whether the step is a hint that comes back whenever the player is idle at home. Anything else may interrupt it.
  bool MayBeInterrupted() const;

  // ---- The current module and the HUD. StartupNUE and OnNUEUpdated also work without a tutorial.
  void SetModuleComplete();    // completes the current module without its remaining steps
  void CancelCurrentModule();  // stops the current module, which may start again later
  void StartupNUE();           // shows the tutorial in the current game mode
  void OnNUEUpdated();         // updates the HUD, the camera and so on
  void CheckForAllWindowsClosed();
  void SetNUEBlocked(bool blocked) { MutableState().SetNUEBlocked(blocked); }

  // ---- The scrim, which dims the screen except for the objects that the step names
  Hux::Action<const NUEStepsConfig&> onShowScrim;
  Hux::Action<> onHideScrim;

  // ---- For the actions of steps
  void HandleEnterExitAction(std::string_view actionType, const std::string& actionValue);
  using Store::MutableState;
  using Store::SetState;
  const NUEStepsConfig* CurrentStep() const;  // or null
  void SetSacredSiteState(SacredSiteControllerBase::VisualState state);
  void VerifyHasCommander();
  void OnBuildPopupReady();
  // Whether there are exactly `count` parameters, and none is empty. Otherwise logs what is wrong.
  bool SatisfiesParamCheck(const std::vector<std::string>& parameters, std::size_t count, std::string_view action);
  bool isSyncing = false;  // the record is being fetched again, while the step continues

  // ---- Control of the running battle
  // `actionValue` and `deckData` are the value of the step action that has the function's name.
  void CombatPause(bool pause);
  void CombatPausePlayer(std::int32_t pause);             // 1 pauses the opponent, 0 lets them go on
  void CombatDeployUnit(const std::string& actionValue);  // deploys a unit for the opponent
  void CombatReplaceDeck(const std::string& deckData);
  void CombatDeployHint(const std::string& actionValue);  // shows how to deploy a card
  void CombatSetEnergy(float amount);
  void CombatSetEnergyRate(float amount);      // multiplies the rate by `amount`
  void CombatStopAllArmies(bool onlyCombats);  // stops armies on the map, also without a battle

  std::shared_ptr<ClientContinentContext> context;
  HexPos centeredHexPos;  // the last hex to which the camera or the player was led

 protected:
  ReactiveViewLayer::Subscriber WaitFor() const override;

 private:
  using Commanders = CommanderManager::CommanderList;
  using Building = std::shared_ptr<BuildingData>;

  // ---- Modules and steps
  void ListenToManagers();
  void HideScrim();
  void ToggleGameCamera(bool locked);
  void ShowStep(const NUEStepsConfig& step);
  void HideStep();
  void Begin();  // shows a module that has started
  void OnUpdate();
  void SkipCompletedStep(const NUEStepsConfig& step);
  void RaiseDelayedGameActions();
  void RepairRecord();
  void HandleOnNUEDataChanged(const std::shared_ptr<NUEData>& data);
  void HandleNUEContinueClick(const NUEContinueClick& action);
  void HandleNUEContinue(const std::string& clickId);

  // ---- Modes and windows
  void RegisterModes();
  void EnterMode(std::string_view mode);
  void HandleModeShutDown(std::string_view mode);
  // Whether the step only points at something that opens a window in this game mode, and the player may ignore it.
  bool IsMereHint() const;
  void EndHint();  // stops a mere hint; it only begins again later if it is repeatable
  void HandleRegionInitialized();
  void HandleWorldInitialized();
  void PauseMapLesson();
  void ResumeMapLesson();
  void RepairHarvest();
  void OnLocalEntitiesChanged();
  void HandleSelectedFaction();
  void OnWindowOpened(const Hux::WindowInfoPtr& window);
  void OnWindowClosed(const Hux::WindowInfoPtr& window);
  void OnWindowStackChanged(const Hux::WindowLayer*);
  static bool IsAnyWindowOpen();  // unlike UIUtils::AreWindowsOpen, ignores queued screens
  void PointAgain();
  bool AllowBackButtonPress() const;

  // ---- Home base
  void RegisterReactions();
  void MaybeAdvanceNUEForBuilding(std::string_view entityId);
  void HandleBaseBuildingAction(const BaseBuildingAction& action);
  void HandleBuildingClicked(const BuildingClicked& action);
  void HandleBuildingPickClicked(const BuildingPickClicked& action);
  void HandleOnBuildingAdded(const Building& building);
  void HandleOnBuildingUpgradeStarted(const Building&) { HandleGameAction("BuildingUpgradeStarted"); }
  void HandleOnBuildingFinalized(const Building& building);
  void HandleBuildingUpgradeFinalized(const BuildingUpgradeFinalized& action);
  void TryCancelBuildingRush();
  void HandleBuildingUpgradedAspirationalClosed();
  void HandleOnCraftUpdated(const Building&, const std::string& craftId, int numCrafted);
  void HandleOnHarvest(const Building& building);
  void HandleOnHarvestStopped(const OnHarvestStopped&);
  // Checks the harvest, because an army may have brought it back.
  void HandleOnInventoryChange(std::string_view, std::int32_t) { HandleOnHarvestStopped({}); }
  void HandleOnFetchedBasesComplete(const BaseManager::BaseList&) { StartupNUE(); }
  void HandleSetBaseMoveHex(const SetBaseMoveHex&);
  void HandlePlayerRenamed();

  // ---- Other players
  void OnInviteAdded(const Hux::Zentro::InvitesManager::InvitePtr& invite);
  void OnLogAdded(const LogData::Entry& entry);

  // ---- World map
  void OnSelectionChanged();
  bool ShouldAdvanceWMSelectionStep(const NUEStepsConfig& step) const;
  void HandleTourEnd();
  bool SkipMarchLesson();
  void HandleAssembleAndSendArmy(const MarchBuilder::AssembleAndSendArmy& action);
  void HandleFindObjectFailed(const FindObjectFailed&);
  void HandleFirstPatrolContextual(const FirstPatrolContextual& action);
  void HandleAttackLockedNPC(const AttackLockedNPC& action);
  void HandleHunterReadyToUnlock(const HunterReadyToUnlock& action);
  void HandleGathererReadyToUnlock(const GathererReadyToUnlock& action);
  void TeachUnlock(std::string_view refId, bool isRally, const char* rallyError);
  void OnRallysChanged();
  void HandleSacredSiteFinishedLoading(const NUESacredSiteFinishedLoading& action);

  // ---- Commanders, quests, cinematics
  void HandleOnCommandersChange(const Commanders&);
  void HandleOnCommanderStartsRecovery(const CommanderManager::Commander& commander);
  void HandleCommanderNeedsHeal(const CommanderNeedsHeal&);
  void HandleOpenedCommanderInfoPopup(const OpenedCommanderInfoPopup& action);
  void HandleCommanderListPopupIntended();
  void HandleOnNewArmyPopupClosed();
  void OnQuestProgress(const std::string& questId, const std::string&, std::int32_t, std::int32_t);
  void HandleCampaignMarchBuilerOpened(const CampaignMarchBuilderOpened& action);
  void OnCinematicChanged();
  void HandleTapAndCineFinished();

  // ---- The islands of alliances
  void RegisterAvE();
  void HandleAvEIntroComplete();
  void HandleAvEMode();
  void HandleTryToHealCommander(const ArmySelect::TryToHealCommander& action);

  // ---- Battles
  void RegisterBattles();
  void HandleOnCombatAdded(const CombatManager::Combat& combat);
  void JoinWaitingCombat();
  void HandleOnCombatOutcome(const CombatOutcomeEvent& outcome);
  void HandleCombatPhase(const CombatPhase& action);
  void HandleCombatDeploy(const CombatDeploy&);
  void HandleCombatEntityDestroyed(const CombatEntityDestroyed& action);
  void HandleCombatResultsClosed(const CombatResultsClosed& action);

  template <class T>
  void On(engine::Action<const T&> callback) {
    ReactiveViewLayer::Dispatcher::RegisterHandler<T>(this, callback, WaitFor());
  }
  template <class T>
  void ReportGameActionOn(const char* gameAction) {
    On<T>([this, gameAction](const T&) { HandleGameAction(gameAction); });
  }
  template <class T>
  void AdvanceOn(const char* continueType) {
    On<T>([this, continueType](const T&) { AdvanceForContinueType(continueType); });
  }

  bool isLeaving_ = false;  // true while the last action of the step runs
  bool hasArmyOut_ = false;
  std::string pausedModule_, pausedStep_;  // of the lesson on the map that waits for the player's return
  bool hasWindows_ = false;
  bool hasTour_ = false;
};
