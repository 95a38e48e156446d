// The tutorial's reactions to the world map and the islands of alliances.

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/rallies/RallyStore.h"
#include "client/army/select/ArmySelectActions.h"
#include "client/core/runtime/Flag.h"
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

using ReactiveViewLayer::Dispatcher;

// ---- Selection

// Whether any commander can go to `hex`. One who guards the gate counts, too.
static bool CanSendAnybody(const ClientContinentContext& context, HexPos hex) {
  return std::ranges::any_of(ClientCommanderUtils::GetValidCommandersForHex(context, hex), [&](const auto& commander) {
    return !ClientCommanderUtils::IsDead(*commander) && !ClientCommanderUtils::IsRecovering(*commander) &&
           !ClientCommanderUtils::IsBusy(context, *commander, /*countGateArmiesAsBusy=*/false);
  });
}

// Whether the player may select `hex` while the tutorial leads them to the last battle. A quest may ask them to gather
// on the island, which they are about to leave.
static bool CanGatherFirst(const NUEData& progress, const ClientContinentContext* context, HexPos hex) {
  const auto object = context ? context->continent().GetObjectAt(hex) : nullptr;
  return object && object->type == WorldShared::ObjectType::Harvestable &&
         NUEUtils::IsRunning(progress, NUEUtils::NUE_MODULE_LAST_COMBAT);
}

// If a step waits until the player selects its target, clears any other selection. Selecting the target ends the step
// only if a commander can go there, because the next steps send one. Those steps cover the screen except for one button
// of the target's menu, so the camera centers on the target.
void NUEStore::OnSelectionChanged() {
  if (!GetState()->NUEEnabled()) return;
  const auto selection = SelectionStore::Instance().GetState();
  const NUEStepsConfig* step = CurrentStep();
  if (step && step->continueType == "WMSelection" && selection->IsHexSelected()) {
    const HexPos hex = selection->SelectedHexPos;
    if (ShouldAdvanceWMSelectionStep(*step)) {
      if (step->lockCamera || CanSendAnybody(*context, hex)) {
        Dispatcher::Dispatch(CenterOnHex{hex});
        AdvanceNUE();
      }
    } else if (!CanGatherFirst(*GetState()->nueData, context.get(), hex)) {
      Dispatcher::Dispatch(ClearSelectionAction());
      StartNUEStep();
    }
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

bool NUEStore::ShouldAdvanceWMSelectionStep(const NUEStepsConfig& step) const {
  const HexPos hex = SelectionStore::Instance().GetState()->SelectedHexPos;
  return hex == centeredHexPos && (step.continueValue.empty() || IsTarget(step, context.get(), hex));
}

// Begins the hint that may have given way to the tour. If a step is running, points at its target again, unless the
// tour has led the player to goods that they may gather first.
void NUEStore::HandleTourEnd() {
  const auto state = GetState();
  if (!state->NUEActive()) return CheckForAllWindowsClosed();
  if (!CanGatherFirst(*state->nueData, context.get(), centeredHexPos)) PointAgain();
}

// Skips the lesson on marches if the player has already sent an army to the target.
bool NUEStore::SkipMarchLesson() {
  const NUEStepsConfig* step = GetState()->NUEIsValid() ? CurrentStep() : nullptr;
  if (!step || step->continueType != "WMSelection" || !context) return false;
  const auto isAtTarget = [&](const auto& entity) {
    return entity->type == WorldShared::EntityType::Army && IsTarget(*step, context.get(), entity->pos.next);
  };
  if (std::ranges::none_of(context->LocalEntities(), isAtTarget)) return false;
  NUEData& progress = *GetState()->nueData;
  const std::string moduleId = progress.currentModule;
  for (; step && (step->continueType == "WMSelection" || step->continueType == "TapGO"); step = CurrentStep()) {
    if (step->savePoint) {
      ZindleManager::TryCommand(
          std::make_shared<Zindle::NUE::SetNUEStepComplete>(moduleId, step->id, /*setModuleComplete=*/false));
    }
    NUEUtils::SetStepComplete(progress, moduleId, step->id, /*setModuleComplete=*/false);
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
  if (NUEUtils::WantsStaminaContextual()) {
    StartNUEModule(NUEUtils::NUE_MODULE_STAMINA);
  } else if (NUEUtils::WantsGatherSentContextual(action.commanderId)) {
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
  if (!RulesFacade::Instance().GetNUEModuleConfig(NUEUtils::GetModuleIdByRefId(action.refId))) {
    return FloatingTextManager::SpawnTextUI(action.errorMsg);
  }
  centeredHexPos = action.pos;
  StartNUEModule(action.refId);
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

// ---- The island's sacred site, which belongs to the enemy at first

void NUEStore::HandleSacredSiteFinishedLoading(const NUESacredSiteFinishedLoading& action) {
  using enum SacredSiteControllerBase::VisualState;
  if (!GetState()->cachedSSController && action.ssController && !NUEUtils::IsNUEIslandComplete()) {
    MutableState().cachedSSController = action.ssController;
    SetSacredSiteState(LocalPlayerUtils::IsTehlani() ? Kovant_JumpHarvest : Tehlani_JumpHarvest);
  }
  AdvanceForContinueType("SacredSiteFinishedLoading");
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
  if (Hux::Flag::IsSet(action.targetType, ArmySelect::TargetType::AvE)) HandleGameAction("AvETryToHealCommander");
}
