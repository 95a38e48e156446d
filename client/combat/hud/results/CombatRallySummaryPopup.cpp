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

static constexpr const char* kRallySummary = "CombatRallySummaryPopup";

void CombatRallySummaryPopup::Open() { WindowManager::Instance()->Open(QueltWindowLayer::Popup(), kRallySummary); }

void CombatRallySummaryPopup::SetupWindow() {
  InitControllerView();
  SetHudState(HUDVisibilityFlags::Chat | HUDVisibilityFlags::ViewBaseOrWorld | HUDVisibilityFlags::BattleDetails,
              HUDCurrencyFlags::None, "");
  NoxPopup::SetupWindow();
  isShowing_ = true;
  Listen(true);
}

// Returns false while the game mode changes, because a battle that is being entered shows its HUD by itself.
static bool IsBattleRunning() {
  const auto battle = WylGameplay::CombatLordContext::CurrentCombatContext();
  return battle && !battle->IsCombatComplete() && !WylGameplay::GameModeCog::IsTransitioning();
}

void CombatRallySummaryPopup::TeardownWindow() {
  Listen(false);
  NoxPopup::TeardownWindow();
  if (willReopen) return;
  isShowing_ = false;
  Dispatcher::Dispatch(ExitRallySummaryMode());
  if (IsBattleRunning()) GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_ShowCombatUI);
}

void CombatRallySummaryPopup::Listen(bool isListening) {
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
  if (layer != Info()->layer) return;
  const auto top = WindowManager::Instance()->Peek(layer);
  if (top && top != Info()) GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_HideCombatUI);
}

// Closing all popups is not meant to leave the rally, so the summary reopens afterwards.
void CombatRallySummaryPopup::OnCloseAllPopups() {
  willReopen = true;
  onCloseAllPopupsComplete += &CombatRallySummaryPopup::Reopen;
}

void CombatRallySummaryPopup::Reopen() {
  onCloseAllPopupsComplete -= &CombatRallySummaryPopup::Reopen;
  Open();
}

void CombatRallySummaryPopup::HandleCombatShutdown(const CombatShutdown&) {
  WindowManager::Instance()->CloseAll(QueltWindowLayer::Popup());
}
