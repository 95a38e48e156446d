/*
 * Shows the rally summary over a battle and brings it back after all popups were closed.
 * SetupWindow renders the view, reduces the HUD and subscribes to window and combat events;
 * TeardownWindow unsubscribes and, if a battle is still running, has its HUD shown again. When all
 * popups close, OnCloseAllPopups marks the window, and the static Reopen later either opens the
 * summary again or leaves the rally's summary mode. Static fields carry the state across that gap.
 */
#include "client/combat/hud/results/CombatRallySummaryPopup.h"

#include "client/army/rallies/CombatRallySummaryControllerView.h"
#include "client/army/rallies/RallySummaryStore.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/kernel/GameFlowEvents.h"
#include "client/modes/GameModeCog.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/data/WorldManager.h"

REGISTER_CLASS(CombatRallySummaryPopup, NoxPopup);

using Hux::WindowManager;
using ReactiveViewLayer::Dispatcher;
using WylCommon::GameFlowEvents;
using WylGameplay::GameModeCog;

static constexpr const char* kRallySummary = "CombatRallySummaryPopup";

void CombatRallySummaryPopup::Open() { WindowManager::Instance()->Open(QueltWindowLayer::Popup(), kRallySummary); }

void CombatRallySummaryPopup::SetupWindow() {
  InitControllerView();
  SetHudState(HUDVisibilityFlags::Chat | HUDVisibilityFlags::ViewBaseOrWorld | HUDVisibilityFlags::BattleDetails,
              HUDCurrencyFlags::None, "");
  NoxPopup::SetupWindow();
  isShowing_ = true;
  SetListening(true);
}

// Returns null while the game mode changes, because a battle that is being entered shows its HUD by itself.
static std::shared_ptr<WylGameplay::CombatLordContext> RunningBattle() {
  const auto battle = WylGameplay::CombatLordContext::CurrentCombatContext();
  return battle && !battle->IsCombatComplete() && !GameModeCog::IsTransitioning() ? battle : nullptr;
}

void CombatRallySummaryPopup::TeardownWindow() {
  SetListening(false);
  NoxPopup::TeardownWindow();
  // When the window closes only to reopen, the summary mode must not be left yet; Reopen decides
  // that once all popups have closed.
  if (willReopen) return;
  isShowing_ = false;
  Dispatcher::Dispatch(ExitRallySummaryMode());
  if (const auto battle = RunningBattle()) {
    GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_ShowCombatUI);
    battle->StartForLocalPlayer();
  }
}

void CombatRallySummaryPopup::SetListening(bool isListening) {
  // Actions are built anew on each call, so removal relies on the same pair of object and method
  // as registration.
  const Hux::Action<const Hux::WindowLayer*> stack{this, &CombatRallySummaryPopup::OnStackChanged};
  const Hux::Action<> closeAll{this, &CombatRallySummaryPopup::OnCloseAllPopups};
  if (isListening) {
    Dispatcher::RegisterHandler(this, &CombatRallySummaryPopup::HandleCombatShutdown);
    WindowManager::Instance()->StackChangeNotification += stack;
    onCloseAllPopups += closeAll;
  } else {
    Dispatcher::UnregisterHandler(this, &CombatRallySummaryPopup::HandleCombatShutdown);
    WindowManager::Instance()->StackChangeNotification -= stack;
    onCloseAllPopups -= closeAll;
  }
}

void CombatRallySummaryPopup::InitControllerView() {
  using ReactiveViewLayer::ViewContext;
  ViewContext::RenderHierarchy(ViewContext::Element<CombatRallySummaryControllerView>("ControllerView"), &Owner(),
                               {{"continentContext", WorldManager::PrimaryContinentContext()}});
}

// ---- Other windows

void CombatRallySummaryPopup::WindowReEntry() {
  NoxPopup::WindowReEntry();
  InitControllerView();
  GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_ShowCombatFullScreenTimer);
}

void CombatRallySummaryPopup::OnStackChanged(const Hux::WindowLayer* layer) {
  // Changes in other layers are ignored. An empty layer has a null top, which also leaves the HUD
  // as it is.
  if (layer != Info()->layer) return;
  const auto top = WindowManager::Instance()->Peek(layer);
  if (top && top != Info()) GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_HideCombatUI);
}

// Closing all popups is not meant to leave the rally, so the summary reopens afterwards, unless the player travels.
void CombatRallySummaryPopup::OnCloseAllPopups() {
  willReopen = true;
  // Kept in a static field, because Reopen is static and does not depend on this window still
  // existing.
  modeWhenClosed_ = GameModeCog::GetInstance()->GetCurrentStateName();
  onCloseAllPopupsComplete += &CombatRallySummaryPopup::Reopen;
}

// Whether the player is still in the mode in which all popups were closed, or has gone on to the rally's next battle,
// which shows the summary, too.
static bool IsStillInRally(const std::string& before) {
  const std::string& mode = GameModeCog::GetInstance()->GetCurrentStateName();
  // Example: closed in MODE_COMBAT and now in TRANSITION_TO_COMBAT, this test fails, so the rally
  // store decides. In a mode unrelated to combat, the result is false whatever the store holds.
  if (mode == before && !GameModeCog::IsTransitioning()) return true;
  const auto rally = RallySummaryStore::Instance().GetState();
  return (mode == GameModeCog::TRANSITION_TO_COMBAT || mode == GameModeCog::MODE_COMBAT) && rally->Entity &&
         rally->ShouldShowSummaryOnJoin;
}

void CombatRallySummaryPopup::Reopen() {
  // Unsubscribes first, so that each closing of all popups leads to one reopening at most.
  onCloseAllPopupsComplete -= &CombatRallySummaryPopup::Reopen;
  isShowing_ = IsStillInRally(modeWhenClosed_);
  if (isShowing_) return Open();
  // Makes up for the dispatch that TeardownWindow skipped because of willReopen.
  Dispatcher::Dispatch(ExitRallySummaryMode());
}

void CombatRallySummaryPopup::HandleCombatShutdown(const CombatShutdown&) {
  WindowManager::Instance()->CloseAll(QueltWindowLayer::Popup());
}
