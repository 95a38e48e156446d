/*
 * Connects the window's two buttons to the camera label and to the visibility of plinths.
 * SetupWindow looks up the child objects once, and the methods that use them later do nothing for
 * a child that was not found. Plinths are instead searched by name in the whole world at each
 * change, so no list of them has to be kept up to date.
 */
#include "client/devtools/zoo/ZooHUDGlim.h"

#include "client/core/runtime/Util.h"
#include "client/devtools/zoo/ZooCameraToggle.h"
#include "client/rules/data/RulesFacade.h"
#include "client/world/camera/MainGameCamera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/World.h"
#include "toolkit/input/Listener.h"
#include "toolkit/text/Label.h"

REGISTER_CLASS(ZooHUDGlim, Hux::Window);

static engine::Ref<ZooHUDGlim> zooHUD;

ZooHUDGlim* ZooHUDGlim::Instance() { return zooHUD.Get(); }

void ZooHUDGlim::SetupWindow() {
  Window::SetupWindow();
  zooHUD = this;
  m_hudPanel = Hux::Util::FindComponentUnder<toolkit::Panel>(&Owner(), "HudPanel");
  const auto subscribe = [this](const char* path, void (ZooHUDGlim::*method)(engine::SceneObject*)) {
    if (auto* button = Hux::Util::GetObjectExactMatch(&Owner(), path)) {
      toolkit::Listener::Get(*button).onClick += {this, method};
    }
  };
  subscribe("HudPanel/MenuGrid/TogglePlinth", &ZooHUDGlim::OnClickTogglePlinth);
  subscribe("HudPanel/MenuGrid/CycleCamera", &ZooHUDGlim::OnClickCycleCamera);
  cameraLabel = Hux::Util::GetObjectExactMatch(&Owner(), "HudPanel/CamLabel");
  camToggleScript = Owner().GetInChildren<ZooCameraToggle>(engine::Inactive::Included);
  auto* main = MainGameCamera::Instance();
  if (camToggleScript) camToggleScript->InitializeCameraToggle(main ? main->Camera() : nullptr);
  // Has to follow InitializeCameraToggle, because the label reads the toggle's current index.
  UpdateCameraLabel();
  // Applies doShow at once, so that the renderers agree with it before the first click.
  ApplyVisibilityState();
}

void ZooHUDGlim::UpdateCameraLabel() {
  auto* label = cameraLabel ? cameraLabel->Get<toolkit::Label>() : nullptr;
  if (!label || !camToggleScript) return;
  const int index = camToggleScript->GetCurrentIx();
  const auto configs = RulesFacade::Instance().GetAllZooCameraConfigs();
  // A negative index means that no config is chosen: -1 shows "<Default>", 0 shows the id of the
  // first config.
  label->SetText(index < 0 ? "<Default>" : configs.at(index)->id);
}

void ZooHUDGlim::OnClickTogglePlinth(engine::SceneObject*) {
  doShow = !doShow;
  ApplyVisibilityState();
}

void ZooHUDGlim::ApplyVisibilityState() const {
  for (const auto* object : engine::World::Instance().AllObjects()) {
    if (object->Name() != "Plinth") continue;
    engine::log::Info("Active: {}", doShow ? "True" : "False");
    // Only the renderer is switched; the plinth object itself stays active.
    if (auto* renderer = object->Get<engine::Renderer>()) renderer->SetEnabled(doShow);
  }
}

void ZooHUDGlim::HideHudAndInventory() {
  if (m_hudPanel) m_hudPanel->SetAlpha(0);
}
// Restores the alpha only, so a panel deactivated by DebugHideHudPanels stays inactive.
void ZooHUDGlim::ShowHudAndInventory() {
  if (m_hudPanel) m_hudPanel->SetAlpha(1);
}
void ZooHUDGlim::DebugHideHudPanels() {
  if (m_hudPanel) m_hudPanel->Owner().SetActive(false);
}
