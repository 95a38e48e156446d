#include "client/combat/scene/health/HealthBarWindow.h"

#include "client/combat/session/CombatLordCog.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "toolkit/core/Panel.h"

REGISTER_CLASS(HealthBarWindow, Hux::Window);

using WylCommon::GameFlowEvents;
using WylGameplay::SimEventDispatcher;

static engine::Ref<HealthBarWindow> healthBarWindow;

HealthBarWindow* HealthBarWindow::Instance() { return healthBarWindow.Get(); }

void HealthBarWindow::Create(std::shared_ptr<WylCombatSim::SimContextKnob> simKnob) {
  const auto init = std::make_shared<Hux::WindowInitInfo>();
  init->data = HealthBarInitInfo{std::move(simKnob)};
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Overlay(), "HealthBarWindow", init);
}

void HealthBarWindow::OnCreate() {
  if (auto* events = GameFlowEvents::GetInstance()) events->AttachEarlobe(this);
  if (auto* events = SimEventDispatcher::GetInstance()) events->AttachEarlobe(this);
}

void HealthBarWindow::OnDestroy() {
  if (auto* events = GameFlowEvents::GetInstance()) events->DetachEarlobe(this);
  if (auto* events = SimEventDispatcher::GetInstance()) events->DetachEarlobe(this);
}

void HealthBarWindow::SetupWindow() {
  Window::SetupWindow();
  m_simKnob = InitData<HealthBarInitInfo>().simKnob;
  healthBarWindow = this;
  const auto context = WylGameplay::CombatLordCog::GetInstance()->GetContextForSimKnob(m_simKnob.get());
  if (context) Owner().Get<toolkit::Panel>()->alpha = context->UIAlpha;
}

void HealthBarWindow::GameFlow_Event(WylCommon::enGameFlowEvent flowEvent) {
  switch (flowEvent) {
    case WylCommon::GAMEFLOW_CloseCombatUI: return CloseWindow();
    case WylCommon::GAMEFLOW_HideCombatUI: Owner().Get<toolkit::Panel>()->alpha = 0; return;
    case WylCommon::GAMEFLOW_ShowCombatUI: Owner().Get<toolkit::Panel>()->alpha = 1; return;
    default: return;
  }
}

void HealthBarWindow::SimEvent_Hear(WylCombatSim::SimContextKnob& simKnob, const WylCombatSim::SimEvent& simEvent) {
  const bool isOver = simEvent.eventType == SimBridge::kSET_VictoryChanged && simEvent.intParam0 != 0;
  if (isOver && &simKnob == m_simKnob.get()) HideWindow();
}
