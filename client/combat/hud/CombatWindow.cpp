/*
 * Ties a window to one battle through the battle's knob, which travels in the init info from Open
 * to SetupWindow. After that, game flow events close, hide or show the panel, and simulation
 * events report a decided result. Both routes to the end of the battle meet in NotifyBattleOver.
 * The battle's lifecycle is looked up through Context on each use, so callers have to handle null.
 */
#include "client/combat/hud/CombatWindow.h"

#include <fmt/format.h>

#include <utility>

#include "client/combat/session/CombatLordCog.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "toolkit/core/Panel.h"

using WylCommon::GameFlowEvents;
using WylGameplay::CombatLordCog;
using WylGameplay::SimEventDispatcher;

struct CombatWindowInit : Hux::WindowInitInfo {
  std::shared_ptr<CombatWindow::Knob> simKnob;
};

void CombatWindow::Open(const std::string& name, std::shared_ptr<Knob> simKnob) {
  const auto init = std::make_shared<CombatWindowInit>();
  // The knob's address tells apart two battles' windows of the same name, and CloseWindow passes
  // the same string back. It has to be formatted before the move below empties `simKnob`.
  init->sourceName = fmt::format("{}", fmt::ptr(simKnob.get()));
  init->simKnob = std::move(simKnob);
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Overlay(), name, init);
}

// An override has to call this, or the window is attached to neither event source.
void CombatWindow::OnCreate() {
  if (auto* events = GameFlowEvents::GetInstance()) events->AttachEarlobe(this);
  if (auto* events = SimEventDispatcher::GetInstance()) events->AttachEarlobe(this);
}

void CombatWindow::OnDestroy() {
  if (auto* events = GameFlowEvents::GetInstance()) events->DetachEarlobe(this);
  if (auto* events = SimEventDispatcher::GetInstance()) events->DetachEarlobe(this);
}

void CombatWindow::SetupWindow() {
  Window::SetupWindow();
  if (const auto init = InitInfo<CombatWindowInit>()) m_simKnob = init->simKnob;
  if (const auto context = Context()) SetPanelAlpha(context->UIAlpha);
}

void CombatWindow::CloseWindow() {
  const auto init = InitInfo();
  if (init) Hux::WindowManager::Instance()->Close(Info()->layer, Info()->name, init->sourceName);
}

void CombatWindow::GameFlow_Event(WylCommon::enGameFlowEvent flowEvent) {
  switch (flowEvent) {
    case WylCommon::GAMEFLOW_CloseCombatUI: return CloseWindow();
    // Hiding alone does not prove that the battle is over, so the lifecycle is asked.
    case WylCommon::GAMEFLOW_HideCombatUI: SetPanelAlpha(0); return CheckForEnd();
    case WylCommon::GAMEFLOW_ShowCombatUI: return SetPanelAlpha(1);
    default: return;
  }
}

// In a battle on a server, the end is at first only predicted, and a card that arrives late can undo it. So the window
// waits until the battle's lifecycle hides the UI, which it does once the end is final.
void CombatWindow::SimEvent_Hear(Knob& simKnob, const WylCombatSim::SimEvent& simEvent) {
  const bool isDecided = simEvent.eventType == SimBridge::kSET_VictoryChanged && simEvent.intParam0 != 0;
  if (!isDecided || &simKnob != m_simKnob.get()) return;
  const auto context = Context();
  // Without a context the battle counts as local, and its result is final at once.
  if (!context || !context->CombatIsNetworkCombat()) NotifyBattleOver();
}

void CombatWindow::CheckForEnd() {
  const auto context = Context();
  if (context && context->IsCombatComplete()) NotifyBattleOver();
}

void CombatWindow::NotifyBattleOver() {
  // The flag is set before the call, so a nested call from within OnBattleOver does nothing.
  if (!std::exchange(m_isOver, true)) OnBattleOver();
}

void CombatWindow::SetPanelAlpha(float alpha) {
  if (auto* panel = Owner().Get<toolkit::Panel>()) panel->alpha = alpha;
}

std::shared_ptr<WylGameplay::CombatLordContext> CombatWindow::Context() const {
  const auto* battles = CombatLordCog::GetInstance();
  return battles && m_simKnob ? battles->GetContextForSimKnob(m_simKnob.get()) : nullptr;
}
