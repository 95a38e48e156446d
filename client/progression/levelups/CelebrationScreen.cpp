/*
 * Opens celebration windows and decides when a tap may close them. SetupWindow() notes when the
 * opening animation is over and routes input on the background to CloseRequest(), which compares
 * the time with that moment. An override of SetupWindow() must call this one, or taps do nothing.
 */
#include "client/progression/levelups/CelebrationScreen.h"

#include "client/core/runtime/Util.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "engine/core/Time.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(CelebrationScreen, Hux::Window);

Hux::WindowInfoPtr CelebrationScreen::Show(const std::string& name, engine::Value data,
                                           const Hux::Action<>& closeCallback, const Hux::WindowLayer* layer) {
  const auto window = Window::Show(layer, name, std::move(data));
  if (closeCallback) UISurfaceQueueManager::CallWhenClosed(window, closeCallback);
  return window;
}

void CelebrationScreen::SetupWindow() {
  constexpr float kDelaySeconds = 1;
  Window::SetupWindow();
  m_delayTime = engine::time::Game() + kDelaySeconds;
  auto& trap = toolkit::Listener::Get(*Hux::Util::GetObjectExactMatch(&Owner(), "BackgroundTrap"));
  trap.onClick = {this, &CelebrationScreen::CloseRequest};
  // A drag counts as a tap, so that a slightly moving finger closes the screen as well.
  trap.onDragStart = {this, &CelebrationScreen::CloseRequest};
}

void CelebrationScreen::CloseRequest(engine::SceneObject*) {
  // Swallows at most one tap. If the window was set up at 10.0, a tap at 10.4 is ignored, but a
  // second one at 10.6 closes it although the delay lasts until 11.0.
  if (++m_clickCount == 1 && engine::time::Game() <= m_delayTime) {
    engine::log::Info("Letting animation finish before enabling close");
    return;
  }
  OnTapToClose();
  CloseWindow();
}
