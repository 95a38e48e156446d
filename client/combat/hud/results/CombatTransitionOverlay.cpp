/*
 * Runs the window that shows a battle's results, from opening it to reporting that the player is
 * done. Open stores the completion callback in the results and hands them to the window manager.
 * SetupWindow then creates the results widget and starts a routine that closes the window when the
 * widget is ready. Taps, the game flow event and the menu only ask the widget to finish, so in
 * these cases the closing itself still goes through that routine.
 */
#include "client/combat/hud/results/CombatTransitionOverlay.h"

#include <fmt/format.h>

#include "client/combat/hud/CombatResultsWidgetInfo.h"
#include "client/combat/hud/results/CombatResultsWidget.h"
#include "client/core/runtime/Flag.h"
#include "client/fx/CurveManager.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Text.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(CombatTransitionOverlay, Hux::Window);

using ReactiveViewLayer::Dispatcher;
using WylCommon::GameFlowEvents;

using BattleResults = std::shared_ptr<CombatResultsWidgetInfo>;

// The callback must be in the results before the window opens, since the lambda reports through
// them. The lambda holds its own shared pointer, which keeps the results alive until it has run.
void CombatTransitionOverlay::Open(const Hux::WindowInitInfoPtr& initInfo,
                                   const Hux::Action<>& OnCombatResultsComplete) {
  const auto results = initInfo->data.As<BattleResults>();
  results->onCollectCb = OnCombatResultsComplete;
  // The address of the results tells apart overlays that share a layer and name. CloseWindow
  // passes the same text to close just this one.
  initInfo->sourceName = fmt::format("{}", fmt::ptr(results.get()));
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Overlay(), "CombatTransitionOverlay2", initInfo,
                                       [results](const Hux::WindowInfoPtr&) { results->NotifyCollected(); });
}

// ---- Opening and closing

void CombatTransitionOverlay::OnCreate() {
  toolkit::Listener::Get(*BackgroundClickObject).onClick += {this, &CombatTransitionOverlay::OnClickBackground};
  if (auto* events = GameFlowEvents::GetInstance()) events->AttachEarlobe(this);
  Dispatcher::RegisterHandler(this, &CombatTransitionOverlay::HandleMenuItemReleased);
}

// Undoes the registrations of OnCreate, so that neither source of events calls a destroyed window.
// The game flow events may be gone already, hence the null check.
void CombatTransitionOverlay::OnDestroy() {
  if (auto* events = GameFlowEvents::GetInstance()) events->DetachEarlobe(this);
  Dispatcher::UnregisterHandler(this, &CombatTransitionOverlay::HandleMenuItemReleased);
}

void CombatTransitionOverlay::SetupWindow() {
  Window::SetupWindow();
  const HUDVisibilityFlags hudFlags = MenuStore::Instance().GetState()->HUDVisibilityFlags;
  // Clears one flag and keeps the others as they are in the store.
  Dispatcher::Dispatch(SetHUDVisibilityFlags{Hux::Flag::Unset(hudFlags, HUDVisibilityFlags::AvEButton)});
  ShowResults();
  // Has to come after ShowResults: without a widget the routine's loop would end at once and close
  // the window.
  StartRoutine(AnimateResults());
}

void CombatTransitionOverlay::CloseWindow() {
  Hux::WindowManager::Instance()->Close(Info()->layer, Info()->name, Info()->initData->sourceName);
}

void CombatTransitionOverlay::ShowResults() {
  const auto results = InitData<BattleResults>();
  resultsWidget = UIHelper::AddChild(&Owner(), CombatResultsWidgetPrefab)->Get<CombatResultsWidget>();
  resultsWidget->SetCombatTransitionOverlay(this);
  // Matches anywhere in the id and respects case, so "initFake2to1" and
  // "InitFakeCampaignMasteredAgain" both get sample results.
  if (!engine::ContainsText(results->battleKnobId, "Fake")) {
    const auto& curves = CurveManager::Instance();
    const bool isCampaign = results->combatType == CombatType::Campaign;
    resultsWidget->Initialize(results, isCampaign ? curves.CombatCampaignOutro : curves.CombatOutro);
  } else {
    Dispatcher::Dispatch(SetHUDVisibilityFlags{HUDVisibilityFlags::None});
    Dispatcher::Dispatch(SetHUDCurrencyFlags{HUDCurrencyFlags::None});
    resultsWidget->InitializeFake(results->battleKnobId);
  }
  // AutoClose may have been called before the widget existed, so the request is passed on here.
  if (m_autoClose) resultsWidget->AutoClose();
}

engine::Routine CombatTransitionOverlay::AnimateResults() {
  while (resultsWidget && !resultsWidget->ReadyToClose()) co_await engine::NextFrame();
  // Reached when the widget is ready, or when there is none left to wait for.
  CloseWindow();
}

// ---- Ending the results

void CombatTransitionOverlay::HurryClose() {
  // If the widget refuses, the click handler stays and a later tap can try again. Once it accepts,
  // further taps are ignored.
  if (!resultsWidget || !resultsWidget->HurryClose()) return;
  toolkit::Listener::Get(*BackgroundClickObject).onClick -= {this, &CombatTransitionOverlay::OnClickBackground};
}

void CombatTransitionOverlay::TurnOffBackgroundClickObject() {
  toolkit::Listener::Get(*BackgroundClickObject).onClick -= {this, &CombatTransitionOverlay::OnClickBackground};
  BackgroundClickObject->SetActive(false);
}

void CombatTransitionOverlay::AutoClose() {
  // Remembered even without a widget, for ShowResults to apply.
  m_autoClose = true;
  if (resultsWidget) resultsWidget->AutoClose();
}

void CombatTransitionOverlay::GameFlow_Event(WylCommon::enGameFlowEvent flowEvent) {
  if (flowEvent == WylCommon::GAMEFLOW_CloseCombatUI) AutoClose();
}

void CombatTransitionOverlay::HandleMenuItemReleased(const MenuItemReleased& action) {
  if (action.name == "ViewWorld") AutoClose();
}
