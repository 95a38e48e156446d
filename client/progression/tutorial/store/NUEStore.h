#pragma once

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
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/WorldActions.h"

struct CampaignMarchBuilderOpened;
struct NUEStepsConfig;
struct OpenedCommanderInfoPopup;
namespace ArmySelect {
struct TryToHealCommander;
}

// Runs the tutorial. What happens in the game begins one of its modules; a module goes from step to step, and each step
// does something at its start, waits for what its row says, and does something at its end. Meanwhile the HUD, the
// camera and the rest of the game show and allow what the step wants. The record of the player's progress is changed
// here at once; the backend hears of the steps that save it.
//
// NUEStore.cpp has the modules and steps, NUEStoreModes.cpp the game's modes and windows; what else happens lies in
// tutorial/reactions, and what steps do in tutorial/actions.
class NUEStore : public ReactiveViewLayer::Store<NUEStore, NUEState>, public Hux::Listening {
 public:
  NUEStore();

  void Startup();  // a session begins: nothing is known yet

  // ---- Modules. These do nothing for who has no tutorial.
  bool StartNUEModule(std::string_view refId);         // whether it has begun
  bool HandleGameAction(std::string_view gameAction);  // something has happened; whether a module has begun by it
  void StartNUEStep();                                 // what the step does at its start, also once more
  void AdvanceNUE(bool setModuleComplete = false);     // the step is over, or the whole module
  // The step is over if it waits for that; an empty value always fits.
  void AdvanceForContinueType(std::string_view type, std::string_view value = {});

  // ---- These work always
  void SetModuleComplete();    // that which runs: the player has skipped what it shows
  void CancelCurrentModule();  // as if it had never begun
  void StartupNUE();           // in the mode that is there now
  void OnNUEUpdated();         // HUD, camera and so on follow the step
  void CheckForAllWindowsClosed();
  void SetNUEBlocked(bool blocked) { Record().SetNUEBlocked(blocked); }

  // ---- What dims the screen but for the objects that the step names
  Hux::Action<const NUEStepsConfig&> onShowScrim;
  Hux::Action<> onHideScrim;

  // ---- For what steps do
  void HandleEnterExitAction(std::string_view actionType, const std::string& actionValue);
  using Store::Record;
  using Store::SetState;
  const NUEStepsConfig* CurrentStep() const;  // or null
  void SetSacredSiteState(SacredSiteControllerBase::VisualState state);
  void VerifyHasCommander();
  void OnBuildPopupReady();
  // Whether the action has as many parameters as it takes, and none is empty; the log tells what is amiss.
  bool SatisfiesParamCheck(const std::vector<std::string>& parameters, std::size_t count, std::string_view action);
  bool isSyncing = false;  // the record is fetched anew, and the step goes on

  std::shared_ptr<ClientContinentContext> context;
  HexPos centeredHexPos;  // that the camera has gone to last, or that the player was led to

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
  void ShowNoStep();
  void Begin();  // what is seen of a module that has begun
  void OnUpdate();
  void SkipWhatIsDone(const NUEStepsConfig& step);
  void RaiseDelayedGameActions();
  void MendRecord();
  void HandleOnNUEDataChanged(const std::shared_ptr<NUEData>& data);
  void HandleNUEContinueClick(const NUEContinueClick& action);
  void HandleNUEContinue(const std::string& clickId);

  // ---- Modes and windows
  void RegisterModes();
  void EnterMode(std::string_view mode);
  void HandleModeShutDown(std::string_view mode);
  void HandleRegionInitialized();
  void HandleWorldInitialized();
  void MendHarvest();
  void OnLocalEntitiesChanged();
  void HandleSelectedFaction();
  void OnWindowOpened(const Hux::WindowInfoPtr& window);
  void OnWindowClosed(const Hux::WindowInfoPtr& window);
  void OnWindowStackChanged(const Hux::WindowLayer*) { CheckForAllWindowsClosed(); }
  bool AllowBackButtonPress() const;

  // ---- What happens in the town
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
  void HandleOnInventoryChange(std::string_view, std::int32_t) { HandleOnHarvestStopped({}); }  // the army is home
  void HandleOnFetchedBasesComplete(const BaseManager::BaseList&) { StartupNUE(); }
  void HandleSetBaseMoveHex(const SetBaseMoveHex&);
  void HandlePlayerRenamed();

  // ---- Among players
  void OnInviteAdded(const Hux::Zentro::InvitesManager::InvitePtr& invite);
  void OnLogAdded(const LogData::Entry& entry);

  // ---- On the map
  void OnSelectionChanged();
  bool ShouldAdvanceWMSelectionStep(const NUEStepsConfig& step) const;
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

  // ---- Commanders, quests, films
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
  void OfferOn(const char* gameAction) {
    On<T>([this, gameAction](const T&) { HandleGameAction(gameAction); });
  }
  template <class T>
  void AdvanceOn(const char* continueType) {
    On<T>([this, continueType](const T&) { AdvanceForContinueType(continueType); });
  }

  static constexpr const char* kScrim = "the tutorial's scrim";
  bool isLeaving_ = false;  // the step, whose last action runs
  bool hasArmyOut_ = false;
};
