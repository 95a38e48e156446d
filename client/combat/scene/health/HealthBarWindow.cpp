/*
 * Hosts the widgets that combat draws over the world: health bars, energy costs and deploy timers.
 * RegisterEntity passes entities on to HealthBar, which calls back into Follow to keep its bar
 * above a moving target. EnergySpent and ShowDeployTimer instead use MakeAt, which converts a
 * world position to the UI once. Instance returns null until SetupWindow has run.
 */
#include "client/combat/scene/health/HealthBarWindow.h"

#include "client/combat/scene/AssetCache.h"
#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/health/HealthBar.h"
#include "client/combat/scene/preview/DeployLabels.h"
#include "client/core/runtime/Util.h"
#include "client/rules/data/EntityRows.h"
#include "client/ui/kit/UIFollowTarget.h"
#include "client/world/camera/CameraUtils.h"
#include "client/world/camera/MainGameCamera.h"

REGISTER_CLASS(HealthBarWindow, Hux::Window);

static engine::Ref<HealthBarWindow> healthBarWindow;

HealthBarWindow* HealthBarWindow::Instance() { return healthBarWindow.Get(); }

void HealthBarWindow::SetupWindow() {
  CombatWindow::SetupWindow();
  healthBarWindow = this;
}

void HealthBarWindow::RegisterEntity(Entity& entity, const WylCombatSim::EntityInfo& info,
                                     WylGameplay::AssetCache& assetCache) {
  // Entities that belong to another simulation context than this window's get no bar here.
  if (entity.SimKnob() == m_simKnob) HealthBar::CreateHealthBarForEntity(Owner(), entity, info, assetCache);
}

void HealthBarWindow::OnCreate() {
  CombatWindow::OnCreate();
  m_marks.emplace(Owner());
}

void HealthBarWindow::Follow(engine::SceneObject& part, engine::SceneObject& target, const engine::Vector3& offset) {
  // Reuses an existing follower, so a second call retargets the part instead of adding a competing
  // component.
  auto& follow = part.GetOrAdd<UIFollowWorldTarget>();
  follow.target = &target;
  follow.worldOffset = offset;
  follow.mainCamera = MainGameCamera::Instance() ? MainGameCamera::Instance()->Camera() : nullptr;
  follow.uiCamera = CameraUtils::UICamera();
  // Places the part right away, so it does not first appear at the template's position.
  follow.UpdatePosition();
}

engine::SceneObject* HealthBarWindow::MakeAt(std::string_view name, const engine::Vector3& position,
                                             WylGameplay::AssetCache& assetCache) {
  const MainGameCamera* main = MainGameCamera::Instance();
  const auto* uiCamera = CameraUtils::UICamera();
  // Both cameras are needed for the conversion below, so without them the asset is not even
  // requested.
  engine::SceneObject* prefab = main && uiCamera ? assetCache.get(name) : nullptr;
  if (!prefab) return nullptr;
  engine::SceneObject* widget = Hux::Util::AddChild(&Owner(), prefab);
  const engine::Vector3 screenPosition = main->Camera()->WorldToScreen(position);
  // Goes from the world through main camera pixels to UI space. Depth is replaced by 0, so
  // distance from the camera does not affect where the widget lies in the UI.
  widget->SetPosition(uiCamera->ScreenToWorld({screenPosition.x, screenPosition.y, 0}));
  return widget;
}

void HealthBarWindow::EnergySpent(const EntityConfig& config, const engine::Vector3& position,
                                  WylGameplay::AssetCache& assetCache) {
  if (config.DeployCost == 0) return;
  auto* widget = MakeAt("UI/SharedComponents/Widgets/ui_energySpend_01_pre", position, assetCache);
  auto* energySpend = widget ? widget->Get<EnergySpendBehaviour>() : nullptr;
  // Fractions are cut off: a cost of 2.5 is passed as 2.
  if (energySpend) energySpend->init(static_cast<int>(config.DeployCost));
}

void HealthBarWindow::ShowDeployTimer(const EntityConfig& config, const engine::Vector3& position,
                                      WylGameplay::AssetCache& assetCache) {
  // Entities that deploy at once need no timer; a negative delay is treated the same way.
  if (config.DeployDelay <= 0) return;
  auto* widget = MakeAt("UI/obj_neu_deployTimer_01_pre", position, assetCache);
  auto* timer = widget ? widget->Get<WylCombatSim::DeployTimer>() : nullptr;
  if (timer) timer->StartTimer(config.DeployDelay, 1);
}
