#include "client/ui/window/focus/FocusManager.h"

namespace Hux {

REGISTER_CLASS(FocusManager, engine::Component);

static engine::Ref<FocusManager> instance;

FocusManager* FocusManager::Instance() { return instance.Get(); }

void FocusManager::OnCreate() { instance = this; }

void FocusManager::SetControllerEnabled(bool enabled) {
  if (enabled == controllerEnabled_) return;
  controllerEnabled_ = enabled;
  if (OnControllerEnabledChange) OnControllerEnabledChange();
}

}  // namespace Hux
