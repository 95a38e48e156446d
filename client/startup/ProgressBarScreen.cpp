/*
 * Opens the bar as a window on the gameplay overlay layer and copies the ProgressCog's value into
 * it on each update, so the cog does not need to know about this window.
 */
#include "client/startup/ProgressBarScreen.h"

#include "client/startup/ProgressCog.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"

namespace WylApp {

REGISTER_CLASS(ProgressBarScreen, Hux::Window);

static constexpr const char* kProgressBarScreen = "ProgressBarScreen";

bool ProgressBarScreen::Show(ProgressCog& parent) {
  const Hux::WindowLayer* layer = QueltWindowLayer::GameplayOverlay();
  if (!layer) return false;
  // InitData holds a reference to the cog, which therefore must outlive the window.
  Hux::WindowManager::Instance()->Open(layer, kProgressBarScreen, std::make_shared<InitData>(parent));
  return true;
}

void ProgressBarScreen::Hide() {
  const Hux::WindowLayer* layer = QueltWindowLayer::GameplayOverlay();
  if (layer) Hux::WindowManager::Instance()->Close(layer, kProgressBarScreen);
}

void ProgressBarScreen::OnUpdate() {
  if (const auto data = Window::InitInfo<InitData>()) ProgressBar->SetValue(data->parent.Progress());
}

}  // namespace WylApp
