/*
 * Moves the player through the tutorial's modules and steps, and makes the HUD, camera, clock and
 * scrim follow. An event or a reference id starts a module, which Begin shows; StartNUEStep then
 * runs the entry action, and AdvanceNUE runs the exit action, completes the step in the record and
 * starts the next one. These two call each other until a step has to wait for a click, an event or
 * a time limit. The record is changed in place, so its validity for the game mode is computed
 * again before anything is shown. Startup comes first in a session; StartupNUE follows once a mode
 * is ready, and connects OnUpdate.
 */
#include "client/progression/tutorial/store/NUEStore.h"

#include <utility>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/core/runtime/Time.h"
#include "client/fx/AudioManager.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/progression/tours/TourManager.h"
#include "client/progression/tutorial/actions/StepActions.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/region/BuildingStore.h"
#include "client/region/RegionManager.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/commands/TutorialCommands.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/ZindleManager.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/hud/radial/MenuUtils.h"
#include "client/ui/kit/UIUtils.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/render/VerdanceClock.h"
#include "engine/core/Enum.h"

using ReactiveViewLayer::Dispatcher;

// The result may be null when the rules do not have the module, so callers check it. It is looked
// up again after anything that may have changed the record.
static const NUEModulesConfig* ModuleOf(const NUEData& progress) {
  return RulesFacade::Instance().GetNUEModuleConfig(progress.currentModule);
}

NUEStore::NUEStore() {
  RegisterHandler(&NUEStore::HandleNUEContinueClick);
  // Blocking stops modules that events would start. It neither ends the current module nor affects
  // StartNUEModule.
  On<BlockNUE>([this](const BlockNUE& action) { SetNUEBlocked(action.blocked); });
  RegisterModes();
  RegisterReactions();
  RegisterAvE();
  RegisterBattles();
}

// Returns the store that handles each action first, so that buildings are up to date when the tutorial checks them.
ReactiveViewLayer::Subscriber NUEStore::WaitFor() const { return &BuildingStore::Instance(); }

// Looks the row up in the record at each call, so a pointer obtained before an action may no
// longer be the current step. StartNUEStep relies on this to notice a change.
const NUEStepsConfig* NUEStore::CurrentStep() const {
  return NUEUtils::GetConfigForActiveNUE(GetState()->nueData.get());
}

// ---- Modules

bool NUEStore::StartNUEModule(std::string_view refId) {
  const NUEModulesConfig* module = RulesFacade::Instance().GetNUEModuleConfig(NUEUtils::GetModuleIdByRefId(refId));
  const auto state = GetState();
  // Unlike HandleGameAction, this gives way to a module that is already running. NUEEnabled has to
  // hold before the next line dereferences the record.
  if (!module || !state->NUEEnabled() || state->NUEActive() || !module->enabled) return false;
  NUEData& progress = *state->nueData;
  if (NUEUtils::IsModuleCompleted(progress, *module) || !NUEUtils::MeetsRequirements(progress, *module)) return false;
  if (!NUEUtils::StartNUEModule(progress, module->id)) return false;
  Begin();
  return true;
}

bool NUEStore::HandleGameAction(std::string_view gameAction) {
  const NUEState& state = MutableState();  // not `GetState`: most events start no module, and should cost nothing
  if (!state.NUEEnabled() || state.nueBlocked) return false;
  if (!NUEUtils::StartModuleByGameAction(*state.nueData, gameAction)) return false;
  // A tour left running would make OnUpdate end the new module's step at once if that step is a
  // mere hint.
  TourManager::Instance().CancelActiveTour();
  Begin();
  return true;
}

// The order matters: OnNUEUpdated and StartNUEStep both ask NUEIsValid, which would otherwise
// still answer for the previous module. Notify comes last because the record and the validity were
// changed in place, which tells nobody.
void NUEStore::Begin() {
  MutableState().UpdateNUEValid();
  OnNUEUpdated();
  StartNUEStep();
  Notify();
}

void NUEStore::SetModuleComplete() {
  const auto state = GetState();
  if (!NUEUtils::HasActiveModule(state->nueData.get())) {
    return log.Error("Cannot set module complete because there is currently no active module");
  }
  // Jumping to the last step makes AdvanceNUE run that step's exit action and report that step.
  // With steps A, B and C and the player at A, C's exit action runs, but those of A and B do not.
  state->nueData->currentStep = NUEUtils::GetLastStepInModule(state->nueData->currentModule);
  AdvanceNUE(/*setModuleComplete=*/true);
}

// Runs no exit action and completes nothing. Without a record it still refreshes the display.
void NUEStore::CancelCurrentModule() {
  const auto state = GetState();
  if (state->nueData) NUEUtils::StopActiveModule(*state->nueData);
  MutableState().UpdateNUEValid();
  OnNUEUpdated();
  Notify();
}

// ---- Steps

void NUEStore::StartNUEStep() {
  const NUEStepsConfig* step = GetState()->NUEIsValid() ? CurrentStep() : nullptr;
  if (!step) return;
  engine::log::Info("The tutorial is at {}", step->id);
  HandleEnterExitAction(step->enterActionType, step->enterActionValue);
  // The entry action may itself have moved the tutorial on. If it went from step A to step B,
  // checking A's condition now could end B by mistake, so the check is left to the call that
  // started B.
  if (step == CurrentStep()) SkipCompletedStep(*step);
}

// Continues immediately if what the step waits for has already happened, perhaps even in an earlier session.
void NUEStore::SkipCompletedStep(const NUEStepsConfig& step) {
  const std::string_view type = step.continueType;
  if (type == "WMSelection") {
    SkipMarchLesson();
  } else if (type == "AutoJoinCombat") {
    JoinWaitingCombat();
  } else if ((type == "EnterWorld" && GetState()->IsInWorld()) ||
             (type == "QuestFulfilled" &&
              QuestUtils::IsQuestFulfilled(LocalPlayerUtils::QuestLog(), step.continueValue))) {
    // AdvanceNUE starts the next step, which comes back here. Two successive steps whose quests
    // are already fulfilled are therefore both passed within one call.
    AdvanceNUE();
  }
}

// The action is dropped while the game mode does not suit the module. AdvanceNUE does not check
// this, so a step can be completed in another mode without its exit action.
void NUEStore::HandleEnterExitAction(std::string_view actionType, const std::string& actionValue) {
  if (!actionType.empty() && GetState()->NUEIsValid()) StepActions::Do(*this, actionType, actionValue);
}

// Does nothing during the step's exit action: it may close windows or end the step itself, but the step must not end
// twice.
void NUEStore::AdvanceNUE(bool setModuleComplete) {
  if (!GetState()->NUEEnabled() || isLeaving_) return;
  // Removes the old step's time limit before the exit action, or OnUpdate would later apply it to
  // the next step.
  SetState(GetState()->WithDelay(0));
  HideScrim();
  const NUEStepsConfig* step = CurrentStep();
  if (step) {
    // While this is true, AdvanceNUE returns immediately, so it must become false again below or
    // the tutorial could not go on.
    isLeaving_ = true;
    engine::Guarded([&] { return "running the exit action of the tutorial's step " + step->id; },
                    [&] { HandleEnterExitAction(step->exitActionType, step->exitActionValue); });
    isLeaving_ = false;
    const bool continuesWithTour = !step->nextStepId.empty() && TourManager::Instance().HasTour();
    if (continuesWithTour || step->continueType == "WMSelection") CalloutUI::HidePointers();
  }
  // Read only after the exit action, which may have stopped the module; then there is nothing left
  // to complete. Holding the shared pointer keeps this record alive even if the state is replaced
  // below.
  const auto progress = GetState()->nueData;
  if (!NUEUtils::HasActiveModule(progress.get())) return;
  if (step && !step->completionSfx.empty()) WylGameplay::AudioManager::GetInstance()->Queue(step->completionSfx);

  // These are copies because SetStepComplete changes both fields, while the command and the
  // comparison below need the old values.
  const std::string moduleId = progress->currentModule, stepId = progress->currentStep;
  NUEUtils::SetStepComplete(*progress, moduleId, stepId, setModuleComplete);
  if (step && step->savePoint) {
    ZindleManager::TryCommand(std::make_shared<Zindle::NUE::SetNUEStepComplete>(moduleId, stepId, setModuleComplete));
    const RulesFacade& rules = RulesFacade::Instance();
    const NUEModulesConfig* module = rules.GetNUEModuleConfig(moduleId);
    // Sent at the save point, before the next module runs, so that the check of its minimum
    // resources can precede the steps that need them.
    const NUEModulesConfig* nextModule = module ? rules.GetNUEModuleConfig(module->startModuleOnComplete) : nullptr;
    if (nextModule && !nextModule->minResources.empty()) {
      ZindleManager::TryCommand(std::make_shared<Zindle::NUE::NUEVerifyMinResources>(nextModule->id));
    }
  }
  MutableState().UpdateNUEValid();
  // The event is raised only if the step was the module's last. If it starts a module, Begin has
  // already shown it, run its entry action and notified, and going on would do all that twice.
  if (progress->currentModule != moduleId && HandleGameAction("OnModuleComplete")) return;  // the next one has started
  OnNUEUpdated();
  StartNUEStep();
  Notify();
}

void NUEStore::AdvanceForContinueType(std::string_view type, std::string_view value) {
  if (!GetState()->NUEEnabled()) return;
  const NUEStepsConfig* step = CurrentStep();
  if (!step || step->continueType != type) return;
  // An empty value on either side matches. A step that waits for "Farm" ends on "Farm" or on no
  // value, but not on "Mine"; a step without a value ends on anything of its type.
  if (value.empty() || step->continueValue.empty() || step->continueValue == value) AdvanceNUE();
}

void NUEStore::HandleNUEContinueClick(const NUEContinueClick& action) {
  if (GetState()->gameMode == "AccountSelect") HandleTapAndCineFinished();
  HandleNUEContinue(action.clickId);
}

void NUEStore::HandleNUEContinue(const std::string& clickId) {
  if (!GetState()->NUEEnabled()) return;
  const NUEStepsConfig* step = CurrentStep();
  if (!step) return log.Error("NUEStore stepConfig is null in HandleNUEContinue");
  const std::string_view type = step->continueType;
  // Keeps the part after the last slash, so "HUD/Menu/Build" becomes "Build". Without a slash,
  // rfind returns npos, and adding 1 wraps to 0, which keeps the whole string.
  const std::string target = step->continueValue.substr(step->continueValue.rfind('/') + 1);
  if (type == "TapAnywhere" || type == "TapGOOrAnywhere" || type == "TapBox" ||
      ((type == "TapGO" || type == "GhostTapGO") && clickId == target) ||
      (type == "TapButton" && clickId == "BoxButton")) {
    return AdvanceNUE();
  }
  // Reached only by clicks that do not end the step. This object's action runs and the step goes
  // on waiting.
  if (clickId == step->clickGO) HandleEnterExitAction(step->clickActionType, step->clickActionValue);
}

bool NUEStore::SatisfiesParamCheck(const std::vector<std::string>& parameters, std::size_t count,
                                   std::string_view action) {
  // An empty list is refused first, so a count of 0 never passes. With a count of 2, the
  // parameters "Menu" and "" fail at index 1.
  if (parameters.empty() || parameters.size() != count) {
    log.Error("Missing parameter for OpenUI action: {}", action);
    return false;
  }
  for (std::size_t i = 0; i < count; ++i) {
    if (!parameters[i].empty()) continue;
    log.Error("Null or empty string for OpenUI action: {}, parameter index= {}", action, i);
    return false;
  }
  return true;
}

// ---- Displaying the step

void NUEStore::OnNUEUpdated() {
  const NUEStepsConfig* step = GetState()->NUEIsValid() ? CurrentStep() : nullptr;
  if (step) {
    ShowStep(*step);
  } else {
    HideStep();
  }
}

void NUEStore::ShowStep(const NUEStepsConfig& step) {
  const NUEData& progress = *GetState()->nueData;
  ToggleGameCamera(step.lockCamera);
  HUDVisibilityFlags flags = HUDVisibilityFlags::None;
  // The names are combined into one set of flags, and an unknown name adds nothing.
  for (const std::string& name : step.hudVisibilityFlags) {
    flags = flags | engine::ParseEnum<HUDVisibilityFlags>(name).value_or(HUDVisibilityFlags::None);
  }
  // Tests the list and not the flags: a step that names only "None" really hides the HUD, while a
  // step without names gets what the player's progress allows.
  if (step.hudVisibilityFlags.empty()) flags = NUEUtils::GetCurrentNUEHUDVisibility(context.get(), &progress);
  Dispatcher::Dispatch(SetNUEVisibilityFlags{flags});
  if (!step.vfxGO.empty()) MenuUtils::MakeButtonSparkle(step.vfxGO);
  if (Hux::Flag::IsSet(flags, HUDVisibilityFlags::Currency)) {
    Dispatcher::Dispatch(SetNUECurrencyFlags{NUEUtils::GetHUDCurrencyFlags(&progress)});
  }
  FeatureBlockerManager& features = FeatureBlockerManager::Instance();
  // Cleared first, so that the previous step's choices do not mix with this step's.
  features.ClearAllFlags();
  features.ToggleElements(step.disabledFeatures, /*value=*/false);
  features.ToggleElements(step.enabledFeatures, /*value=*/true);

  const NUEModulesConfig* module = ModuleOf(progress);
  const std::string timeOfDay = module ? module->tod : std::string();
  // The clock may not exist in the current scene. Both flags are written so that they never hold
  // together; a module with any other time of day leaves the clock as it was.
  if (auto* clock = VerdanceClock::Instance(); clock && (timeOfDay == "night" || timeOfDay == "day")) {
    clock->IsAlwaysNight = timeOfDay == "night";
    clock->IsAlwaysSunny = timeOfDay == "day";
  }
  if (step.wantsScrim && !step.onTopOfScrim.empty()) engine::NotifyAll("NUEStore.onShowScrim", onShowScrim, step);
}

// While the tutorial leads the player, the HUD and the time of day stay as the last step has left them. Before the
// first step of a session, the HUD is hidden until a game mode is ready.
void NUEStore::HideStep() {
  const auto state = GetState();
  const NUEData* progress = state->nueData.get();
  const bool isOnRails = state->NUEOnRails();
  const bool isBeforeFirstMode = !state->IsFullyInitialized() || state->gameMode == "AccountSelect";
  const bool isOnMap = state->IsInWorld() || state->gameMode == "AVE";
  if (auto* clock = VerdanceClock::Instance(); clock && !isOnRails) {
    clock->IsAlwaysNight = false;
    clock->IsAlwaysSunny = isOnMap;  // there is no night on the maps
  }
  // On rails, the HUD normally stays untouched. It is hidden before the first mode, and once a
  // mode is ready, flags that are still None are replaced, or the screen would stay empty.
  if (isOnRails && isBeforeFirstMode) {
    Dispatcher::Dispatch(SetNUEVisibilityFlags{HUDVisibilityFlags::None});
  } else if (!isOnRails || MenuStore::Instance().GetState()->NUEVisibilityFlags == HUDVisibilityFlags::None) {
    ToggleGameCamera(false);
    Dispatcher::Dispatch(SetNUEVisibilityFlags{NUEUtils::GetCurrentNUEHUDVisibility(context.get(), progress)});
    Dispatcher::Dispatch(SetNUECurrencyFlags{NUEUtils::GetHUDCurrencyFlags(progress)});
  }
  // During a tour, the pointers may be the tour's own, so they stay.
  if (!TourManager::Instance().HasTour()) CalloutUI::HidePointers();
  HideScrim();
  FeatureBlockerManager::Instance().ClearAllFlags();
}

void NUEStore::HideScrim() { engine::NotifyAll("NUEStore.onHideScrim", onHideScrim); }

// Acts on the home camera in the region and on the map's camera in any other mode. Either may be
// missing, and then nothing happens.
void NUEStore::ToggleGameCamera(bool locked) {
  GroundCameraDirector* director =
      GetState()->IsInRegion() ? RegionManager::ActiveCameraDirector() : WorldCameraStore::Instance().CameraDirector();
  if (!director) return;
  if (locked) {
    director->DisableInput();
  } else {
    director->EnableInput();
  }
}

// ---- Startup and updates

void NUEStore::StartupNUE() {
  // In "Region" this waits for the roosts, while "World" needs only the record and the mode.
  // Returning early is harmless as long as this function is called again when the rest is ready.
  if (!GetState()->IsFullyInitialized()) {
    if (!GetState()->NUEEnabled()) OnNUEUpdated();  // without a tutorial there is nothing to wait for
    return;
  }
  RepairRecord();
  const Hux::Action<> tick{this, &NUEStore::OnUpdate};
  // This function runs repeatedly in a session. Removing the handler before adding it keeps a
  // single subscription; otherwise OnUpdate would run several times per update.
  NoxTimeManager::Instance().OnUpdate -= tick;
  NoxTimeManager::Instance().OnUpdate += tick;
  // Raises "EnterRegion", "EnterWorld" and so on. If that starts a module, Begin has already shown
  // it.
  if (HandleGameAction("Enter" + GetState()->gameMode)) return;
  StartNUEStep();
  OnNUEUpdated();
}

// Repairs the record if the current rules no longer have its module or step.
void NUEStore::RepairRecord() {
  // The record must exist, which StartupNUE has ensured through IsFullyInitialized.
  NUEData& progress = *GetState()->nueData;
  const NUEModulesConfig* module = ModuleOf(progress);
  if (!GetState()->NUEActive() || (module && CurrentStep())) return;
  log.Error("The tutorial has no step {} in its module {}", progress.currentStep, progress.currentModule);
  // If only the step is gone, the player repeats the module from its first step. If the module or
  // its first step is gone too, the module is stopped.
  if (module && RulesFacade::Instance().GetNUEStepsConfig(module->firstStepId)) {
    progress.currentStep = module->firstStepId;
  } else {
    NUEUtils::StopActiveModule(progress);
  }
  MutableState().UpdateNUEValid();
}

void NUEStore::OnUpdate() {
  if (!MutableState().delayedGameActions.empty()) RaiseDelayedGameActions();
  // Stores the new value and returns the old one, so the end of a tour is handled once, at the
  // first update that no longer sees it. This and the delayed actions also work without an active
  // module.
  const bool hadTour = std::exchange(hasTour_, TourManager::Instance().HasTour());
  if (hadTour && !hasTour_) HandleTourEnd();
  const NUEState& state = MutableState();
  if (!NUEUtils::HasActiveModule(state.nueData.get()) || !state.NUEEnabled()) return;
  const std::int64_t now = Hux::Time::NowMS();
  // With a limit of 2000 and a start at 10000, the step still runs at 12000 and ends at the first
  // update after that. The limit is cleared first so that it cannot fire again.
  if (state.nueDelay > 0 && now - state.delayStart > state.nueDelay) {
    SetState(GetState()->WithDelay(0));
    AdvanceNUE();
  }
  // Reads the state anew, because AdvanceNUE may have replaced it.
  if (MutableState().entityTimer > 0 && now - MutableState().entityTimerStart > MutableState().entityTimer) {
    SetState(GetState()->WithEntity(nullptr, 0));
  }
  JoinWaitingCombat();
  if (TourManager::Instance().HasTour() && IsMereHint()) return EndHint();  // there must be only one arrow
  const NUEModulesConfig* module = ModuleOf(*MutableState().nueData);
  // This module makes sense only while a commander is recovering, so it is cancelled as soon as
  // none is.
  if (!module || module->refId != NUEUtils::NUE_MODULE_HEALING_SPEEDUP) return;
  for (const auto& commander : LocalPlayerUtils::GetCommanders()) {
    if (ClientCommanderUtils::IsRecovering(*commander)) return;
  }
  CancelCurrentModule();
}

void NUEStore::RaiseDelayedGameActions() {
  const RegionManager* region = RegionManager::Instance();
  if (region && region->IsBuildingPlacementModeActive()) return;  // the player is busy until the building has its place
  // Iterates over a copy, because entries are erased below and a module that starts may clear the
  // map. The check with contains skips entries that have disappeared in the meantime.
  const auto actions = MutableState().delayedGameActions;
  for (const auto& [gameAction, dueTime] : actions) {
    if (dueTime > Hux::Time::NowMS() || !MutableState().delayedGameActions.contains(gameAction)) continue;
    const bool needsFreeScreen = gameAction == "AllWindowsClosed";
    // Queued screens come first. Some of them open no window, so nothing would report their end.
    if (needsFreeScreen && !IsAnyWindowOpen() && UIUtils::AreWindowsOpen()) continue;
    // A due "AllWindowsClosed" is dropped, not postponed, if a window is open now. With queued
    // screens alone, the line above has kept it for the next update.
    if (!needsFreeScreen || !IsAnyWindowOpen()) HandleGameAction(gameAction);
    MutableState().delayedGameActions.erase(gameAction);
  }
}

// ---- The player's record

void NUEStore::Startup() {
  StopListening();  // the managers of the previous session may be gone
  // A leftover isSyncing would make HandleOnNUEDataChanged ignore new records, and a leftover
  // isLeaving_ would block AdvanceNUE.
  isSyncing = isLeaving_ = hasArmyOut_ = hasWindows_ = hasTour_ = false;
  pausedModule_.clear();
  // All other fields return to their defaults. The mode is empty again, so StartupNUE waits until
  // one has been entered. Listening starts afterwards, so that callbacks find the new state.
  SetState({.nueData = NUEDataManager::Current()});
  ListenToManagers();
}

void NUEStore::HandleOnNUEDataChanged(const std::shared_ptr<NUEData>& data) {
  if (isSyncing) return;
  // Keeps the mode but takes the new record. The step's entry action then runs again, even if the
  // step is the same as before.
  SetState(GetState()->WithMode(data, GetState()->gameMode));
  StartNUEStep();
  OnNUEUpdated();
}
