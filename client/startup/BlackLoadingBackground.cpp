/*
 * Opens one window in the "Background" layer, or reuses the one already open there, and later
 * fades it out and closes it.
 */
#include "client/startup/BlackLoadingBackground.h"

#include "client/ui/window/layers/WindowLayerManager.h"
#include "client/ui/window/WindowManager.h"
#include "toolkit/motion/Tweens.h"

namespace WylApp {

REGISTER_CLASS(BlackLoadingBackground, Hux::Window);

Hux::WindowInfoPtr BlackLoadingBackground::Open() {
  auto* windows = Hux::WindowManager::Instance();
  const Hux::WindowLayer* layer = Hux::UI::WindowLayerManager::Instance()->GetByName("Background");
  const Hux::WindowInfoPtr open = windows->GetWindow(layer, "BlackLoadingBackground");
  return open ? open : windows->Open(layer, "BlackLoadingBackground");
}

void BlackLoadingBackground::DissolveScreenAndClose(float fadeDuration) { StartRoutine(Dissolve(fadeDuration)); }

engine::Routine BlackLoadingBackground::Dissolve(float fadeDuration) {
  if (blackBackground) toolkit::AlphaTween::Begin(blackBackground->Owner(), fadeDuration, 0);
  // The extra tenth of a second lets the fade finish before the window closes. Without an image,
  // the window still closes after this wait.
  co_await engine::Seconds(fadeDuration + 0.1f);
  CloseWindow();
}

}  // namespace WylApp
