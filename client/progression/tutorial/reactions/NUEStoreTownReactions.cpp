// The tutorial's reactions to the home base, commanders and other players.

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderActions.h"
#include "client/army/commanders/CommanderListPopup.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/units/UnitActions.h"
#include "client/core/runtime/Time.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/economy/tradingpost/TradingPostActions.h"
#include "client/progression/campaign/CampaignActions.h"
#include "client/progression/events/AchievementManager.h"
#include "client/progression/levelups/LevelUpPopup.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/quests/screens/QuestingSummaryUIPopup.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/celebrations/CommanderUnlock.h"
#include "client/region/perches/SkyreaverRoostController.h"
#include "client/region/RegionActions.h"
#include "client/region/windows/BuildingUpgradedPopup.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "client/session/commands/TutorialCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "client/social/chat/ChatActions.h"
#include "client/social/chat/views/RequestItemPopup.h"
#include "client/social/profile/NewNameModal.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/finder/LocateUtils.h"

void NUEStore::RegisterReactions() {
  // ---- Buildings and goods
  RegisterHandler(&NUEStore::HandleBaseBuildingAction);
  RegisterHandler(&NUEStore::HandleBuildingClicked);
  RegisterHandler(&NUEStore::HandleBuildingPickClicked);
  RegisterHandler(&NUEStore::HandleBuildingUpgradeFinalized);
  On<BuildingFreeTimeActivated>([this](const BuildingFreeTimeActivated&) {
    // Cancelled before the check below, so that a rush lesson that ends here no longer counts as
    // active and a hint can follow at once.
    TryCancelBuildingRush();
    if (!GetState()->NUEActive()) CheckForAllWindowsClosed();  // a hint may lead to the building
  });
  On<BuildingUpgradedAspirationalClosed>(
      [this](const BuildingUpgradedAspirationalClosed&) { HandleBuildingUpgradedAspirationalClosed(); });
  RegisterHandler(&NUEStore::HandleOnHarvestStopped);
  ReportGameActionOn<BoatOrderComplete>("BoatComplete");
  ReportGameActionOn<DeficitPackOffering>("DeficitPackOffered");
  On<SkyreaverRoostRegistered>([this](const SkyreaverRoostRegistered&) {
    // The roosts are recorded first, so that StartupNUE already finds them in the state.
    SetState(GetState()->WithRoosts(true));
    StartupNUE();
  });
  On<RegionOfferPopupClosed>([this](const RegionOfferPopupClosed&) { EnterMode("Region"); });
  RegisterHandler(&NUEStore::HandleSetBaseMoveHex);
  AdvanceOn<OnBaseMoveComplete>("OnBaseMoveComplete");
  ReportGameActionOn<ShieldDown>("ShieldDown");
  AdvanceOn<RequestItemHelp>("ItemRequest");
  On<PlayerRenamed>([this](const PlayerRenamed&) { HandlePlayerRenamed(); });
  On<OnLevelUpPopupClosed>([this](const OnLevelUpPopupClosed&) {
    // A step that waits for the level-up ends first, and only then is the game action handled,
    // with the state that this leaves.
    AdvanceForContinueType("LevelUp");
    HandleGameAction("LevelUp");
  });
  AdvanceOn<AchievementsReady>("ChallengesReady");
  ReportGameActionOn<SocialActivity::ChatChannelChanged>("ChatChannelChanged");
  On<SocialActivity::OnChatInput>([this](const SocialActivity::OnChatInput&) {
    if (IsMereHint()) EndHint();  // players must choose a name before they write
    HandleGameAction("OnChatInput");
  });

  // ---- The map
  On<CenterOnHex>([this](const CenterOnHex& action) { centeredHexPos = action.pos; });
  // Shares centeredHexPos with CenterOnHex above, so the later of the two events decides which hex
  // is remembered.
  On<FindObjectComplete>([this](const FindObjectComplete& action) { centeredHexPos = action.objectPos; });
  RegisterHandler(&NUEStore::HandleFindObjectFailed);
  RegisterHandler(&NUEStore::HandleFirstPatrolContextual);
  RegisterHandler(&NUEStore::HandleAttackLockedNPC);
  RegisterHandler(&NUEStore::HandleAssembleAndSendArmy);
  On<NoCommanderOnNUEIsland>(
      [this](const NoCommanderOnNUEIsland&) { StartNUEModule(NUEUtils::NUE_MODULE_ACTION_LOCKED); });
  RegisterHandler(&NUEStore::HandleHunterReadyToUnlock);
  RegisterHandler(&NUEStore::HandleGathererReadyToUnlock);
  ReportGameActionOn<MarchBuilder::NeedsMarchUnlock>("NeedsMarchUnlock");
  ReportGameActionOn<MarchBuilder::MarchRentalContextual>("NeedsMarchRental");
  RegisterHandler(&NUEStore::HandleSacredSiteFinishedLoading);

  // ---- Commanders, quests, cinematics
  RegisterHandler(&NUEStore::HandleCommanderNeedsHeal);
  RegisterHandler(&NUEStore::HandleOpenedCommanderInfoPopup);
  On<CommanderListPopupIntended>([this](const CommanderListPopupIntended&) { HandleCommanderListPopupIntended(); });
  ReportGameActionOn<OnNewCommanderPopup>("UnlockCommander");
  On<OnNewArmyPopupClosed>([this](const OnNewArmyPopupClosed&) { HandleOnNewArmyPopupClosed(); });
  ReportGameActionOn<TroopUnlocked>("TroopUnlocked");
  ReportGameActionOn<QuestingSummaryClosed>("QuestingSummaryClosed");
  ReportGameActionOn<CampaignBoxClosed>("CampaignBoxClosed");
  ReportGameActionOn<CampaignPanComplete>("CampaignPanComplete");
  RegisterHandler(&NUEStore::HandleCampaignMarchBuilerOpened);
  AdvanceOn<MigrateFinished>("MigrateFinished");
  AdvanceOn<WylApp::MovieFinished>("MovieFinished");
}

// ---- Buildings

// Ends the step if it waits for a building of this type, or for any building.
void NUEStore::MaybeAdvanceNUEForBuilding(std::string_view entityId) {
  // The continue type is not checked here. Callers must do so first, because an empty
  // continueValue ends whatever step is current.
  const NUEStepsConfig* step = CurrentStep();
  if (!step) return;
  if (step->continueValue.empty()) return AdvanceNUE();
  const auto* bases = Hux::Zentro::Hub::Find<BaseManager>();
  // Without a BaseManager or a home base there is no building to look up. A step that asks for a
  // certain type then goes on waiting.
  const auto building = bases && LocalPlayerUtils::HasBase()
                            ? bases->GetBuildingData(LocalPlayerUtils::HomeBase()->baseId, entityId)
                            : nullptr;
  const BuildingConfig* row = building ? building->Config() : nullptr;
  if (row && row->BuildingType == step->continueValue) return AdvanceNUE();
  log.Debug("Handling building action in nue that didnt match building type {}", step->continueValue);
}

// Accepts a null step, so callers can pass CurrentStep() unchecked.
static bool WaitsFor(const NUEStepsConfig* step, std::string_view type) { return step && step->continueType == type; }

void NUEStore::HandleBaseBuildingAction(const BaseBuildingAction& action) {
  if (!GetState()->NUEEnabled()) return;
  // Each action name counts only for its own continue type: a finalized building does not end a
  // step that waits for "AddBuilding". Steps with "BuildingFinalized" can also end through
  // HandleOnBuildingFinalized.
  const bool isAwaited =
      (action.actionName == "base-building-add" && WaitsFor(CurrentStep(), "AddBuilding")) ||
      (action.actionName == "base-building-finalized" && WaitsFor(CurrentStep(), "BuildingFinalized"));
  if (isAwaited) MaybeAdvanceNUEForBuilding(action.entityId);
}

void NUEStore::HandleBuildingClicked(const BuildingClicked& action) {
  if (!GetState()->NUEEnabled() || action.entityId.empty()) return;
  // Returns even if the type of the building does not match, so during such a step a click is not
  // taken as a request for timer help.
  if (WaitsFor(CurrentStep(), "SelectBuilding")) return MaybeAdvanceNUEForBuilding(action.entityId);
  if (!NUEUtils::WantsForcedTimerHelp()) return;
  const auto building = NUEUtils::GetBuildingRequestingHelp();
  // Only a click on the very building that requests help counts. A click on another one changes
  // nothing.
  if (building && building->entityId == action.entityId) AdvanceForContinueType("AskForTimerHelp");
}

void NUEStore::HandleBuildingPickClicked(const BuildingPickClicked& action) {
  if (!GetState()->NUEEnabled()) return;
  // Here the forced help comes before "SelectBuilding", the reverse of HandleBuildingClicked, and
  // the picked building is not compared with the one that requests help.
  if (NUEUtils::WantsForcedTimerHelp()) return AdvanceForContinueType("AskForTimerHelp");
  if (WaitsFor(CurrentStep(), "SelectBuilding")) MaybeAdvanceNUEForBuilding(action.entityId);
}

void NUEStore::HandleOnBuildingAdded(const Building& building) {
  if (GetState()->NUEEnabled() && WaitsFor(CurrentStep(), "BuildingAdded")) {
    MaybeAdvanceNUEForBuilding(building->entityId);
  }
}

void NUEStore::HandleOnBuildingFinalized(const Building& building) {
  if (!GetState()->NUEEnabled()) return;
  // Level 1 means that the building is new: finishing an upgrade to level 2 reports nothing. A
  // running module also keeps this action from being reported.
  if (!GetState()->NUEActive() && building->level == 1) HandleGameAction("BuildingUnlocked");
  // The step is read only now, since the game action above may have changed it.
  if (WaitsFor(CurrentStep(), "BuildingFinalized")) MaybeAdvanceNUEForBuilding(building->entityId);
}

void NUEStore::HandleBuildingUpgradeFinalized(const BuildingUpgradeFinalized& action) {
  if (action.buildingClass == "commons") TryCancelBuildingRush();
}

// Ends the lesson about speeding up a building, since the building is complete, or can be completed for free.
void NUEStore::TryCancelBuildingRush() {
  const auto state = GetState();
  if (state->NUEActive() && NUEUtils::IsRunning(*state->nueData, NUEUtils::NUE_MODULE_RUSH_BUILDING)) {
    CancelCurrentModule();
  }
}

void NUEStore::HandleBuildingUpgradedAspirationalClosed() {
  HandleGameAction("BuildingUpgradedAspirationalClosed");
  CheckForAllWindowsClosed();
  // The camera moves to the region's news only if neither the game action nor the check for hints
  // has left a module active, which may need the view for itself.
  if (!GetState()->NUEActive()) LocateUtils::CheckForRegionUpdatesAndPanTo();
}

void NUEStore::HandleOnCraftUpdated(const Building&, const std::string& craftId, int numCrafted) {
  // Updates that report no crafted items, or no craft id, are not progress. The id goes along as
  // the value for the step.
  if (numCrafted > 0 && !craftId.empty()) AdvanceForContinueType("CraftItem", craftId);
}

void NUEStore::HandleOnHarvest(const Building& building) {
  const BuildingConfig* row = building->Config();
  // If the building has no config row, the harvest is still reported, with an empty type.
  AdvanceForContinueType("Harvest", row ? std::string_view(row->BuildingType) : std::string_view());
}

void NUEStore::HandleOnHarvestStopped(const OnHarvestStopped&) {
  const auto state = GetState();
  // Goes on only if the fixup reports that the harvest of the current module is already done.
  if (!state->NUEActive() || !NUEUtils::FixupCompletedHarvest(*state->nueData, /*onStartup=*/false)) return;
  // There is nothing left to skip, and starting the last step again would repeat its enter action.
  if (state->OnLastStepInModule()) return;
  // Drops the delay, so that the step started below does not inherit it.
  SetState(state->WithDelay(0));
  // Jumps over the steps between: in a module of five steps, a player on the second goes straight
  // to the fifth. The step is written through the snapshot taken before SetState, so this relies
  // on both states sharing nueData. Since the change bypasses AdvanceNUE, the calls below must
  // follow it, in this order.
  state->nueData->currentStep = NUEUtils::GetLastStepInModule(state->nueData->currentModule);
  OnNUEUpdated();
  StartNUEStep();
  Notify();
}

void NUEStore::HandleSetBaseMoveHex(const SetBaseMoveHex&) {
  AdvanceForContinueType("SetBaseMoveHex");
  // Read after the advance, which may have ended the step that waited for the hex and moved on to
  // another.
  const auto state = GetState();
  const NUEStepsConfig* step = state->NUEActive() ? CurrentStep() : nullptr;
  // A step that teleports the base needs the chosen hex. It is started again now that the hex is
  // set, but only within this module.
  if (step && step->enterActionType == "TeleportBaseToBaseMoveHex" &&
      NUEUtils::IsRunning(*state->nueData, NUEUtils::NUE_MODULE_PORT_TO_LEADER)) {
    StartNUEStep();
  }
}

// Tells the backend that the lesson about choosing a name is complete, since the player no longer needs it.
void NUEStore::HandlePlayerRenamed() {
  const auto state = GetState();
  const std::string_view refId = NUEUtils::NUE_MODULE_NAME_YOURSELF;
  // A module that is already complete is not reported a second time.
  if (!state->NUEEnabled() || NUEUtils::IsModuleCompleted(*state->nueData, refId)) return;
  const NUEModulesConfig* module = RulesFacade::Instance().GetNUEModuleConfig(NUEUtils::GetModuleIdByRefId(refId));
  if (!module) return;
  // The command names the first step, but its last argument completes the module as a whole,
  // whichever step the player has reached. The local nueData is not changed here.
  ZindleManager::QueueCommandServerOnly(
      std::make_shared<Zindle::NUE::SetNUEStepComplete>(module->id, module->firstStepId, /*setModuleComplete=*/true));
}

void NUEStore::OnBuildPopupReady() {
  if (GetState()->NUEEnabled() && WaitsFor(CurrentStep(), "BuildPopupReady")) AdvanceNUE();
}

// ---- Other players

void NUEStore::OnInviteAdded(const Hux::Zentro::InvitesManager::InvitePtr& invite) {
  // Invites that are no longer valid, and categories other than the two below, have no effect on
  // the tutorial.
  if (!invite->IsValid()) return;
  if (invite->category == "timer_help") HandleGameAction("TimerHelpRequest");
  if (invite->category == "item_help") HandleGameAction("ItemHelpRequest");
}

void NUEStore::OnLogAdded(const LogData::Entry& entry) {
  if (entry->IsRewardEntry()) HandleGameAction("AllianceGift");
}

// ---- Commanders

void NUEStore::VerifyHasCommander() {
  const NUEStepsConfig* step = CurrentStep();
  // WaitsFor must come first, because it rejects a null step before continueValue is read. The
  // check asks whether the commander is unlocked now, not which one has changed, so one unlocked
  // before the step began counts too.
  if (WaitsFor(step, "HasCommander") && CommanderUtils::IsCommanderUnlocked(step->continueValue)) {
    AdvanceForContinueType("HasCommander");
  }
}

void NUEStore::HandleOnCommandersChange(const Commanders&) {
  if (GetState()->NUEActive()) VerifyHasCommander();
}

void NUEStore::HandleOnCommanderStartsRecovery(const CommanderManager::Commander& commander) {
  constexpr std::int64_t kMinSeconds = 30;  // not counting the final seconds, which can be skipped for free
  // Converts milliseconds to whole seconds. With 95 seconds left and 60 of them free, 35 remain
  // and the action is reported; with 90 left, exactly 30 remain and it is not.
  const std::int64_t remaining = (commander->recoveryEndTS - Hux::Time::NowMS()) / 1000;
  const std::int64_t freeSeconds = LocalGameExchange::FreeCommanderRecoveryTimeSeconds();
  if (remaining - freeSeconds > kMinSeconds) HandleGameAction("CommanderHealingNotFree");
}

void NUEStore::HandleCommanderNeedsHeal(const CommanderNeedsHeal&) {
  if (!GetState()->NUEEnabled()) return;
  // If the game action is not taken up, the current step is started again. OnNUEUpdated follows in
  // both cases.
  if (!HandleGameAction("CommanderNeedsHeal")) StartNUEStep();
  OnNUEUpdated();
}

void NUEStore::HandleOpenedCommanderInfoPopup(const OpenedCommanderInfoPopup& action) {
  if (GetState()->NUEEnabled() && CommanderUtils::ShouldBadgeAnyTalent(action.commanderId)) {
    HandleGameAction("CommanderTalentUpgradable");
  }
}

void NUEStore::HandleCommanderListPopupIntended() {
  // The event announces only the wish to open the list. If the tutorial takes up the game action,
  // the list is not opened here; otherwise it must be, or the player's tap would have no effect.
  if (!HandleGameAction("CommanderListPopupIntended")) CommanderListPopup::Open();
}

void NUEStore::HandleOnNewArmyPopupClosed() {
  const NUEStepsConfig* step = GetState()->NUEEnabled() ? CurrentStep() : nullptr;
  // The step is recognized by its enter action, not by its continue type: closing the popup ends
  // the step that unlocked the march slot.
  if (step && step->enterActionType == "UnlockMarchSlot") AdvanceNUE();
}

// ---- Quests, the campaign, cinematics

void NUEStore::OnQuestProgress(const std::string& questId, const std::string&, std::int32_t, std::int32_t) {
  // Progress alone is not enough: at three of five the quest log does not yet count the quest as
  // fulfilled, and the step stays. The amounts in the event are ignored.
  if (GetState()->NUEActive() && QuestUtils::IsQuestFulfilled(LocalPlayerUtils::QuestLog(), questId)) {
    AdvanceForContinueType("QuestFulfilled", questId);
  }
}

void NUEStore::HandleCampaignMarchBuilerOpened(const CampaignMarchBuilderOpened& action) {
  // Keeps the campaign node in the state, where later steps can read it.
  SetState(GetState()->WithCampaignNode(action.cid));
}

void NUEStore::OnCinematicChanged() {
  const auto cinematic = WylApp::CinematicStore::Instance().GetState();
  // An empty name means that there is no cinematic whose start or end could be reported.
  if (cinematic->cinematicName.empty()) return;
  AdvanceForContinueType(cinematic->isPlaying ? "CinematicStarted" : "CinematicEnded", cinematic->cinematicName);
}

void NUEStore::HandleTapAndCineFinished() {
  AdvanceForContinueType("TapAndCineFinished");
  // Read after the advance. The next step may wait for the end of a cinematic that stopped while
  // the previous step was still current, so OnCinematicChanged reported it too early. The end is
  // therefore reported once more for this one cinematic, without its name.
  const auto cinematic = WylApp::CinematicStore::Instance().GetState();
  if (!cinematic->isPlaying &&
      cinematic->cinematicName == WylApp::CinematicManager::Instance().FACTION_SELECT_CINE_02) {
    AdvanceForContinueType("CinematicEnded");
  }
}
