/*
 * Opens a window by name on the loading overlay layer, forcing a synchronous load, unless that
 * layer's stack already holds it.
 */
#include "client/session/LoadingOverlay.h"

#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"

void OpenLoadingOverlay(const std::string& name) {
  auto* windows = Hux::WindowManager::Instance();
  const auto* layer = QueltWindowLayer::LoadingOverlay();
  if (!windows->IsInStack(layer, name)) windows->Open(layer, name, {}, {}, /*forceSyncLoad=*/true);
}
