#include "client/combat/scene/health/HealthBarWindow.h"

#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/health/HealthBar.h"

REGISTER_CLASS(HealthBarWindow, Hux::Window);

static engine::Ref<HealthBarWindow> healthBarWindow;

HealthBarWindow* HealthBarWindow::Instance() { return healthBarWindow.Get(); }

void HealthBarWindow::SetupWindow() {
  CombatWindow::SetupWindow();
  healthBarWindow = this;
}

void HealthBarWindow::RegisterEntity(Entity& entity, const WylCombatSim::EntityInfo& info,
                                     WylGameplay::AssetCache& assetCache) {
  if (entity.SimKnob() == m_simKnob) HealthBar::CreateHealthBarForEntity(Owner(), entity, info, assetCache);
}
