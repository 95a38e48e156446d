// The tutorial's reactions to the world map and the islands of alliances.

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/rallies/RallyStore.h"
#include "client/army/select/ArmySelectActions.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "client/session/commands/TutorialCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/map/SelectionActions.h"
#include "client/world/map/SelectionStore.h"

// ---- Selection

static void ReturnToStep(NUEStore& store) {
  FloatingTextManager::SpawnTextUI("ID_NUE_NOT_YET");
  ReactiveViewLayer::Dispatcher::Dispatch(ClearSelectionAction());
  store.StartNUEStep();
}

// Tells the player why the button that attacks the camp at `hex` is gray, if it is.
static void TellWhyLocked(const ClientContinentContext* context, HexPos hex) {
  if (!context || NUEUtils::IsNUEIslandComplete(context)) return;
  const auto object = context->continent().GetObjectAt(hex);
  if (!object || object->type != WorldShared::ObjectType::Attackable) return;
  const auto lock = NUEUtils::HandleAttackNUEWMObject(object->configId);
  if (lock) FloatingTextManager::SpawnTextUI(lock->errorMessage.empty() ? "ID_UI_LOCKED" : lock->errorMessage);
}

void NUEStore::OnSelectionChanged() {
  if (!GetState()->NUEEnabled()) return;
  const auto selection = SelectionStore::Instance().GetState();
  const NUEStepsConfig* step = CurrentStep();
  if (step && step->continueType == "WMSelection" && selection->IsHexSelected()) {
    if (ShouldAdvanceWMSelectionStep(*step)) {
      // The next step covers all but one button of the menu there, which must be within reach.
      ReactiveViewLayer::Dispatcher::Dispatch(CenterOnHex{selection->SelectedHexPos});
      AdvanceNUE();
    } else if (NUEUtils::IsNUEOnRails() || step->lockCamera) {  // otherwise the player may look around first
      ReturnToStep(*this);
    } else {
      TellWhyLocked(context.get(), selection->SelectedHexPos);
    }
  } else if (selection->IsHexSelected()) {
    TellWhyLocked(context.get(), selection->SelectedHexPos);
  }
  if (selection->IsHexSelected() || selection->IsEntitySelected()) HandleGameAction("WMSelection");
}

// Whether the step's target is at `hex`.
static bool IsTarget(const NUEStepsConfig& step, const ClientContinentContext* context, HexPos hex) {
  using WorldShared::ObjectType;
  const auto object = context ? context->continent().GetObjectAt(hex) : nullptr;
  if (!object) return false;
  return object->configId == step.continueValue ||
         (step.continueValue == "attackable" && object->type == ObjectType::Attackable) ||
         (step.continueValue == "harvestable" && object->type == ObjectType::Harvestable);
}

// Whether any commander can go to `hex`. One who guards the gate counts, too.
static bool CanSendAnybody(const ClientContinentContext& context, HexPos hex) {
  return std::ranges::any_of(ClientCommanderUtils::GetValidCommandersForHex(context, hex), [&](const auto& commander) {
    return !ClientCommanderUtils::IsDead(*commander) && !ClientCommanderUtils::IsRecovering(*commander) &&
           !ClientCommanderUtils::IsBusy(context, *commander, false);
  });
}

bool NUEStore::ShouldAdvanceWMSelectionStep(const NUEStepsConfig& step) const {
  const HexPos hex = SelectionStore::Instance().GetState()->SelectedHexPos;
  if (step.continueValue.empty()) return hex == centeredHexPos;
  if (!IsTarget(step, context.get(), hex)) return false;
  if (NUEUtils::IsNUEOnRails()) return hex == centeredHexPos;
  // A player who can move freely may have sent all commanders elsewhere, but the next steps need one.
  return step.lockCamera || CanSendAnybody(*context, hex);
}

// Skips the lesson on marches if the player has already sent an army to the target.
bool NUEStore::SkipMarchLesson() {
  const NUEStepsConfig* step = GetState()->NUEIsValid() ? CurrentStep() : nullptr;
  if (!step || step->continueType != "WMSelection" || !context) return false;
  const auto isAtTarget = [&](const auto& own) {
    return own->type == WorldShared::EntityType::Army && IsTarget(*step, context.get(), own->pos.next);
  };
  if (std::ranges::none_of(context->LocalEntities(), isAtTarget)) return false;
  NUEData& progress = *GetState()->nueData;
  const std::string moduleId = progress.currentModule;
  for (; step && (step->continueType == "WMSelection" || step->continueType == "TapGO"); step = CurrentStep()) {
    if (step->savePoint) {
      ZindleManager::TryCommand(std::make_shared<Zindle::NUE::SetNUEStepComplete>(moduleId, step->id, false));
    }
    NUEUtils::SetStepComplete(progress, moduleId, step->id, false);
  }
  CalloutUI::HidePointers();
  OnNUEUpdated();
  StartNUEStep();
  Notify();
  return true;
}

// ---- Marches

void NUEStore::HandleAssembleAndSendArmy(const MarchBuilder::AssembleAndSendArmy& action) {
  if (!GetState()->NUEEnabled() || GetState()->NUEActive()) return;
  // The hint about stamina begins only for an attack. Until then, it must not keep the others from beginning.
  if (NUEUtils::WantsStaminaContextual() && StartNUEModule(NUEUtils::NUE_MODULE_STAMINA)) return;
  if (NUEUtils::WantsGatherSentContextual(action.commanderId)) {
    StartNUEModule(NUEUtils::NUE_MODULE_SEND_GATHER);
  } else if (NUEUtils::WantsHunterSentContextual(action.commanderId)) {
    StartNUEModule(NUEUtils::NUE_MODULE_SEND_HUNT);
  }
}

void NUEStore::HandleFindObjectFailed(const FindObjectFailed&) {
  const auto state = GetState();
  if (state->NUEActive() && NUEUtils::IsRunning(*state->nueData, NUEUtils::NUE_MODULE_START_RALLY)) {
    CancelCurrentModule();
  }
}

void NUEStore::HandleFirstPatrolContextual(const FirstPatrolContextual& action) {
  centeredHexPos = action.hexPos;
  HandleGameAction("FirstPatrol");
}

void NUEStore::HandleAttackLockedNPC(const AttackLockedNPC& action) {
  if (!GetState()->NUEEnabled()) return;
  if (const NUEStepsConfig* step = CurrentStep(); step && step->continueType == "WMSelection")
    return ReturnToStep(*this);
  if (!RulesFacade::Instance().GetNUEModuleConfig(NUEUtils::GetModuleIdByRefId(action.refId))) {
    return FloatingTextManager::SpawnTextUI(action.errorMsg);
  }
  centeredHexPos = action.pos;
  if (!StartNUEModule(action.refId)) FloatingTextManager::SpawnTextUI("ID_UI_LOCKED");  // it can't start now
}

void NUEStore::HandleHunterReadyToUnlock(const HunterReadyToUnlock& action) {
  TeachUnlock(NUEUtils::NUE_MODULE_UNLOCK_HUNTER, action.isRally, "ID_NUE_UNLOCK_HUNTER_FOR_RALLY_ERROR");
}

void NUEStore::HandleGathererReadyToUnlock(const GathererReadyToUnlock& action) {
  TeachUnlock(NUEUtils::NUE_MODULE_UNLOCK_GATHERER, action.isRally, "ID_NUE_UNLOCK_GATHERER_FOR_RALLY_ERROR");
}

void NUEStore::TeachUnlock(std::string_view refId, bool isRally, const char* rallyError) {
  if (!GetState()->NUEEnabled()) return;
  if (isRally) return FloatingTextManager::SpawnTextUI(rallyError);
  const NUEModulesConfig* module = RulesFacade::Instance().GetNUEModuleConfig(NUEUtils::GetModuleIdByRefId(refId));
  if (module && module->enabled && !NUEUtils::IsAutoCompleted(*GetState()->nueData, *module)) StartNUEModule(refId);
}

void NUEStore::OnRallysChanged() {
  const auto state = GetState();
  if (!state->NUEActive() || !NUEUtils::IsRunning(*state->nueData, NUEUtils::NUE_MODULE_JOIN_RALLY)) return;
  const NUEModulesConfig* module = RulesFacade::Instance().GetNUEModuleConfig(state->nueData->currentModule);
  if (module->firstStepId == state->nueData->currentStep && RallyStore::Instance().GetState()->PendingRallies.empty()) {
    CancelCurrentModule();
  }
}

// ---- The island's sacred site, which belongs to the enemy until the player has won it

static bool HasWonSite(const NUEData* progress) {
  if (!progress || !NUEUtils::WantsSSWorshipState()) return false;
  const NUEModulesConfig* module = RulesFacade::Instance().GetNUEModuleConfig(progress->currentModule);
  return module && progress->currentStep != module->firstStepId;
}

void NUEStore::HandleSacredSiteFinishedLoading(const NUESacredSiteFinishedLoading& action) {
  using enum SacredSiteControllerBase::VisualState;
  if (!GetState()->cachedSSController && action.controller && !NUEUtils::IsNUEIslandComplete()) {
    Record().cachedSSController = action.controller;
    const bool isTree = LocalPlayerUtils::IsTehlani() == HasWonSite(GetState()->nueData.get());
    SetSacredSiteState(isTree ? Tehlani_JumpHarvest : Kovant_JumpHarvest);
  }
  AdvanceForContinueType("SacredSiteFinishedLoading");
  AdvanceForContinueType("SacredSiteStands");  // if the site has loaded late, the step does not wait until it has grown
}

void NUEStore::SetSacredSiteState(SacredSiteControllerBase::VisualState state) {
  if (SacredSiteControllerNUE* site = GetState()->cachedSSController.Get()) site->SetState(state);
}

// ---- The islands of alliances

void NUEStore::RegisterAvE() {
  On<AvE::IntroTransitionComplete>([this](const AvE::IntroTransitionComplete&) { HandleAvEIntroComplete(); });
  On<AvE::ModeReady>([this](const AvE::ModeReady&) { HandleAvEMode(); });
  ReportGameActionOn<AvE::LockInCommanders>("AvECommandersLockedIn");
  ReportGameActionOn<AvE::SelectBuffOpened>("AVEBuffSelect");
  ReportGameActionOn<AvE::InstanceJoined>("AvEInstanceJoined");
  ReportGameActionOn<AvE::CommanderCanHeal>("AvECommanderCanHeal");
  ReportGameActionOn<AvE::TowerTapped>("AvETowerSelected");
  ReportGameActionOn<AvE::MiniBossTapped>("AvEMiniBossSelected");
  ReportGameActionOn<AvE::MiniBossReward>("AvEMiniBossReward");
  ReportGameActionOn<AvE::SupplyTapped>("AvESupplySelected");
  ReportGameActionOn<AvE::SupplyReward>("AvESupplyReward");
  RegisterHandler(&NUEStore::HandleTryToHealCommander);
}

void NUEStore::HandleAvEIntroComplete() {
  SetState(GetState()->WithMode(GetState()->nueData, "AVE"));
  const auto instance = AvEStore::Instance().GetState()->InstanceData;
  if (!instance || AvEUtils::IsLocalPlayerParticipating(*instance)) return;
  StartupNUE();
  HandleGameAction("JoinAVE");
}

void NUEStore::HandleAvEMode() {
  const auto instance = AvEStore::Instance().GetState()->InstanceData;
  if (!instance || !AvEUtils::IsLocalPlayerParticipating(*instance)) return;
  EnterMode("AVE");
  AdvanceForContinueType("EnterAVE");
}

void NUEStore::HandleTryToHealCommander(const ArmySelect::TryToHealCommander& action) {
  if (action.targetType == ArmySelect::TargetType::AvE) HandleGameAction("AvETryToHealCommander");
}
