#include "client/combat/scene/health/HealthBarWindow.h"

REGISTER_CLASS(HealthBarWindow, Hux::Window);

static engine::Ref<HealthBarWindow> healthBarWindow;

HealthBarWindow* HealthBarWindow::Instance() { return healthBarWindow.Get(); }

void HealthBarWindow::SetupWindow() {
  CombatWindow::SetupWindow();
  healthBarWindow = this;
}

void HealthBarWindow::RegisterEntity(Entity&, const WylCombatSim::EntityInfo&, WylGameplay::AssetCache&) {}
