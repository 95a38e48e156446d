#include <algorithm>

#include "client/army/rallies/RallyStore.h"
#include "client/combat/session/CombatManager.h"
#include "client/progression/campaign/CampaignActions.h"
#include "client/progression/quests/model/QuestManager.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/tours/TourManager.h"
#include "client/progression/tutorial/reactions/RefusedMarch.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/harvest/HarvestingManager.h"
#include "client/region/RegionActions.h"
#include "client/region/RegionManager.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/logs/LogManager.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/NoxTimeManager.h"
#include "client/startup/AccountSelectBox.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/data/EntityStore.h"
#include "client/world/map/SelectionStore.h"
#include "engine/core/Text.h"

void NUEStore::ListenToManagers() {
  Listen<NUEDataManager>(&NUEDataManager::OnNUEDataChanged, &NUEStore::HandleOnNUEDataChanged);
  Listen<BaseManager>(&BaseManager::onCraftUpdated, &NUEStore::HandleOnCraftUpdated);
  Listen<CombatManager>(&CombatManager::OnCombatAdded, &NUEStore::HandleOnCombatAdded);
  Listen<CombatManager>(&CombatManager::OnCombatOutcome, &NUEStore::HandleOnCombatOutcome);
  Listen<BaseManager>(&BaseManager::onAddBuilding, &NUEStore::HandleOnBuildingAdded);
  Listen<BaseManager>(&BaseManager::onBuildingUpgradeStarted, &NUEStore::HandleOnBuildingUpgradeStarted);
  if (auto* windows = Hux::WindowManager::Instance()) {
    // Does not use `Listen`, because the window manager and its listeners may be gone by the next start.
    const auto subscribe = [this]<class... T>(Hux::Action<T...>& event, auto method) {
      const Hux::Action<T...> callback{this, method};
      event -= callback;
      event += callback;
    };
    subscribe(windows->WindowCloseNotification, &NUEStore::OnWindowClosed);
    subscribe(windows->WindowOpenNotification, &NUEStore::OnWindowOpened);
    subscribe(windows->StackChangeNotification, &NUEStore::OnWindowStackChanged);
  }
  Listen(HarvestingManager::Instance().OnHarvest, &NUEStore::HandleOnHarvest);
  Listen(WYL::NoxInventoryListener::OnInventoryChange, &NUEStore::HandleOnInventoryChange);
  Listen<BaseManager>(&BaseManager::onBuildingFinalized, &NUEStore::HandleOnBuildingFinalized);
  Listen<BaseManager>(&BaseManager::OnFetchedBasesComplete, &NUEStore::HandleOnFetchedBasesComplete);
  using Hux::Zentro::InvitesManager;
  Listen<InvitesManager>(&InvitesManager::OnInviteAdded, &NUEStore::OnInviteAdded);
  Listen<LogManager>(&LogManager::OnLogAdded, &NUEStore::OnLogAdded);
  Listen(RallyStore::Instance().onChanged, &NUEStore::OnRallysChanged);
  Listen(EntityStore::Instance().onLocalEntitiesChanged, &NUEStore::OnLocalEntitiesChanged);
  Listen<CommanderManager>(&CommanderManager::OnCommandersChange, &NUEStore::HandleOnCommandersChange);
  Listen(QuestUtils::OnQuestProgress, &NUEStore::OnQuestProgress);
  Listen<CommanderManager>(&CommanderManager::OnCommanderStartsRecovery, &NUEStore::HandleOnCommanderStartsRecovery);
  Listen(WylApp::CinematicStore::Instance().onChanged, &NUEStore::OnCinematicChanged);
  Listen(SelectionStore::Instance().onChanged, &NUEStore::OnSelectionChanged);
  Hux::WindowManager::Config.AllowBackButtonPress = [this] { return AllowBackButtonPress(); };
}

// ---- The game's modes

void NUEStore::RegisterModes() {
  On<ContinentContextChanged>([this](const ContinentContextChanged& action) { context = action.context; });
  On<WorldReady>([this](const WorldReady&) { HandleWorldInitialized(); });
  On<WylApp::AccountSelectInitialized>([this](const WylApp::AccountSelectInitialized&) { EnterMode("AccountSelect"); });
  On<CampaignInitialized>([this](const CampaignInitialized&) {
    EnterMode("Campaign");
    AdvanceForContinueType("EnterCampaign");
  });
  On<CombatReady>([this](const CombatReady&) {
    SetState(GetState()->WithMode("Combat"));
    StartupNUE();
  });
  On<WylApp::SelectedFaction>([this](const WylApp::SelectedFaction&) { HandleSelectedFaction(); });
  On<RegionManagerInit>([this](const RegionManagerInit&) { HandleRegionInitialized(); });
  On<RegionShutdown>([this](const RegionShutdown&) { HandleModeShutDown("Region"); });
  On<WorldShutdown>([this](const WorldShutdown&) { HandleModeShutDown("World"); });
  On<DebugForceContinueAction>([this](const DebugForceContinueAction&) { AdvanceNUE(); });
  // Updates the HUD, which appears shortly before the mode is ready. With a tutorial, only the first HUD of a session
  // needs this, because the player's record may have arrived before the rules.
  const auto prepareHud = [this](const auto&) {
    if (!GetState()->NUEEnabled() || GetState()->gameMode.empty()) OnNUEUpdated();
  };
  On<RegionInitialized>(prepareHud);
  On<WorldInitialized>(prepareHud);
}

void NUEStore::EnterMode(std::string_view mode) {
  SetState(GetState()->WithMode(NUEDataManager::Current(), mode));
  StartupNUE();
}

// Pauses a lesson on the map while the player is at home, where it would hold back the lessons and the arrow that leads
// to the map. Once an army is on its way to the last battle, that lesson is not paused.
void NUEStore::PauseMapLesson() {
  const NUEStepsConfig* step = GetState()->NUEActive() ? CurrentStep() : nullptr;
  if (!step) return;
  const NUEData& progress = *GetState()->nueData;
  const bool mayPause =
      NUEUtils::IsRunning(progress, NUEUtils::NUE_MODULE_WM_HARVEST) ||
      (NUEUtils::IsRunning(progress, NUEUtils::NUE_MODULE_LAST_COMBAT) && step->continueType == "WMSelection");
  if (!mayPause) return;
  pausedModule_ = progress.currentModule;
  pausedStep_ = progress.currentStep;
  CancelCurrentModule();
}

// Goes on with the paused lesson, unless it is complete: the goods for which it waited may have arrived meanwhile.
void NUEStore::ResumeMapLesson() {
  const auto progress = NUEDataManager::Tutorial();
  const NUEModulesConfig* module = RulesFacade::Instance().GetNUEModuleConfig(std::exchange(pausedModule_, ""));
  if (!module || !progress || NUEUtils::IsModuleCompleted(*progress, *module)) return;
  if (NUEUtils::HasActiveModule(progress.get()) && !NUEUtils::CanOverrideModule(*progress)) return;
  progress->currentModule = module->id;
  progress->currentStep = pausedStep_;
}

void NUEStore::HandleRegionInitialized() {
  SetState(GetState()->WithMode(NUEDataManager::Current(), "Region"));
  PauseMapLesson();
  const RegionManager* region = RegionManager::Instance();
  if (region && region->SkyreaverRoostController()) SetState(GetState()->WithRoosts(true));
  StartupNUE();
  AdvanceForContinueType("EnterRegion");
}

static bool HasArmyOut(const ClientContinentContext& context) {
  return std::ranges::any_of(context.LocalEntities(),
                             [](const auto& entity) { return entity->type == WorldShared::EntityType::Army; });
}

// Restarts a module that waits for an army if no army is out and none has brought goods home, so that the player is led
// to the target again.
void NUEStore::RepairHarvest() {
  const auto progress = NUEDataManager::Tutorial();
  if (!progress || !context) return;
  const bool waitsForArmy = NUEUtils::IsRunning(*progress, NUEUtils::NUE_MODULE_WM_HARVEST) ||
                            NUEUtils::IsRunning(*progress, NUEUtils::NUE_MODULE_LAST_COMBAT);
  if (!waitsForArmy) return;
  if (NUEUtils::FixupCompletedHarvest(*progress, /*onStartup=*/false) || HasArmyOut(*context)) return;
  NUEUtils::StartModuleClientOnly(*progress, progress->currentModule);
}

// Skips the lesson on marches if an army is already at the target. Leads the player to the target again if they have
// recalled the army that the tutorial waits for.
void NUEStore::OnLocalEntitiesChanged() {
  if (SkipMarchLesson()) return;
  const bool hadArmyOut = std::exchange(hasArmyOut_, context && HasArmyOut(*context));
  if (!hadArmyOut || hasArmyOut_ || !GetState()->NUEIsValid()) return;
  if (!NUEUtils::FixupCompletedHarvest(*GetState()->nueData, /*onStartup=*/false)) ReturnToTargetSelection();
}

void NUEStore::HandleWorldInitialized() {
  ResumeMapLesson();
  RepairHarvest();
  EnterMode("World");
  const auto progress = GetState()->nueData;
  if (progress && NUEUtils::IsRunning(*progress, NUEUtils::NUE_MODULE_WM_HARVEST)) {
    if (NUEUtils::FixupCompletedHarvest(*progress, /*onStartup=*/false)) SetModuleComplete();
  } else {
    AdvanceForContinueType("EnterWorld");
  }
  if (GetState()->cachedSSController) AdvanceForContinueType("SacredSiteFinishedLoading");
}

void NUEStore::HandleSelectedFaction() {
  SetState(GetState()->WithMode(NUEDataManager::Current(), "AccountSelect"));
  if (QuestManager* quests = QuestManager::Instance()) quests->Init();
  HandleGameAction("SelectedFaction");
  AdvanceForContinueType("SelectedFaction");
  if (!GetState()->NUEActive()) OnNUEUpdated();
}

bool NUEStore::IsMereHint() const {
  const NUEStepsConfig* step = GetState()->NUEActive() ? CurrentStep() : nullptr;
  if (!step || step->continueType != "WindowOpened" || !engine::ContainsText(step->type, "NoWindows")) return false;
  const NUEModulesConfig* module = RulesFacade::Instance().GetNUEModuleConfig(GetState()->nueData->currentModule);
  return module && module->requiredMode == GetState()->gameMode && NUEUtils::IsNUEIslandComplete(context.get());
}

bool NUEStore::MayBeInterrupted() const {
  return IsMereHint() && RulesFacade::Instance().GetNUEModuleConfig(GetState()->nueData->currentModule)->repeatable;
}

void NUEStore::EndHint() {
  if (!MayBeInterrupted()) NUEUtils::CompleteModule(GetState()->nueData->currentModule);
  CancelCurrentModule();
}

void NUEStore::HandleModeShutDown(std::string_view mode) {
  const NUEStepsConfig* step = GetState()->NUEActive() ? CurrentStep() : nullptr;
  if (step && step->continueType == "ExitMode" && step->continueValue == mode) {
    AdvanceNUE();
  } else if (GetState()->gameMode == mode && IsMereHint()) {
    EndHint();  // it must not hold back other hints until the next visit
  }
  NoxTimeManager::Instance().OnUpdate -= Hux::Action<>{this, &NUEStore::OnUpdate};
  if (GetState()->gameMode == mode)
    SetState(GetState()->WithMode(NUEDataManager::Current(), "None", /*resetRoosts=*/true));
}

// ---- Windows

void NUEStore::OnWindowOpened(const Hux::WindowInfoPtr& window) {
  if (!GetState()->NUEEnabled()) return;
  AdvanceForContinueType("WindowOpened", window->name);
  if (UIUtils::AreWindowsOpen()) HandleGameAction("OpenUI");
  Notify();
}

void NUEStore::OnWindowClosed(const Hux::WindowInfoPtr& window) {
  // A window that was only covered by another one will return.
  const bool isCovered = window->window && window->window->GetState() == Hux::Window::State::Closed;
  if (!GetState()->NUEEnabled() || isCovered) return;
  AdvanceForContinueType("CloseWindow", window->name);
  CheckForAllWindowsClosed();
  Notify();
}

bool NUEStore::IsAnyWindowOpen() { return UIUtils::ArePopupsOpen() || UIUtils::AreModalsOpen(); }

void NUEStore::CheckForAllWindowsClosed() {
  constexpr float kDelaySeconds = 0.5f;  // another window may be about to open
  if (!GetState()->NUEEnabled() || IsAnyWindowOpen()) return;
  if (!GetState()->NUEActive()) return MutableState().AddDelayedGameAction("AllWindowsClosed", kDelaySeconds);
  if (!UIUtils::AreWindowsOpen()) AdvanceForContinueType("AllWindowsClosed");
}

void NUEStore::OnWindowStackChanged(const Hux::WindowLayer*) {
  const bool hadWindows = std::exchange(hasWindows_, IsAnyWindowOpen());
  if (hadWindows && !hasWindows_) PointAgain();
  CheckForAllWindowsClosed();
}

// Points at the place that the player should select, since every window removes the arrow above it. Leaves the map
// alone if the player has selected something else, or is being led there.
void NUEStore::PointAgain() {
  const NUEStepsConfig* step = GetState()->NUEIsValid() ? CurrentStep() : nullptr;
  const auto selection = SelectionStore::Instance().GetState();
  const bool isElsewhere =
      selection->IsHexSelected() || selection->IsEntitySelected() || TourManager::Instance().HasTour();
  if (step && step->continueType == "WMSelection" && !isElsewhere) StartNUEStep();
}

// The back key must not close a window that the running module needs. NoWindows steps need none, and wait until the
// player has closed those that are open.
bool NUEStore::AllowBackButtonPress() const {
  if (!GetState()->NUEIsValid() || !GetState()->NUEActive()) return true;
  const NUEStepsConfig* step = CurrentStep();
  return step && engine::ContainsText(step->type, "NoWindows");
}
