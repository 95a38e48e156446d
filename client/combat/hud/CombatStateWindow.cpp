#include "client/combat/hud/CombatStateWindow.h"

#include "client/combat/hud/results/CombatTransitionOverlay.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/session/FeatureKillManager.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(CombatStateWindow, Hux::Window);

static engine::Ref<CombatStateWindow> combatStateWindow;

CombatStateWindow* CombatStateWindow::Instance() { return combatStateWindow.Get(); }

void CombatStateWindow::SetupWindow() {
  CombatWindow::SetupWindow();
  combatStateWindow = this;
}

void CombatStateWindow::UpdatePlayer(std::int32_t) {}

// ---- The end of the battle

void CombatStateWindow::CombatEnded(const Knob& simKnob, const Hux::WindowInitInfoPtr& initInfo) {
  if (&simKnob != m_simKnob.get()) return;
  m_gameEnded = true;
  m_exitCombatOnDestroy = FeatureKillManager::IsFeatureDisabled(FeatureKillManager::COMBAT_RESULTS_UI);
  if (!m_delayedCloseStarted) StartRoutine(FadeAway());
  if (!m_exitCombatOnDestroy) ShowResults(initInfo);
}

engine::Routine CombatStateWindow::FadeAway() {
  constexpr float kSeconds = 0.25f;
  m_delayedCloseStarted = true;
  toolkit::AlphaTween::Begin(Owner(), kSeconds, 0);
  co_await engine::Seconds(kSeconds);
  if (m_exitCombatOnDestroy) CloseWindow();
}

void CombatStateWindow::ShowResults(const Hux::WindowInitInfoPtr& initInfo) {
  Hux::WindowManager::Instance()->CloseAll(QueltWindowLayer::Popup());
  CombatTransitionOverlay::Open(initInfo, Hux::Action<>(this, &CombatStateWindow::CloseWindow));
}

void CombatStateWindow::OnDestroy() {
  CombatWindow::OnDestroy();
  if (!m_gameEnded || m_combatExited) return;
  m_combatExited = true;
  if (const auto context = Context()) context->OutcomeAnimationComplete();
}
