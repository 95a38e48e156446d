/*
 * Creates a mode's windows and views while keeping them hidden. Open and Render each add one to a
 * shared counter, and their callbacks take it off again; IsComplete is true at zero. Only then
 * should Show or FadeIn make the windows visible. ShowShared runs through this whole sequence for
 * the common HUD.
 */
#include "client/modes/ModeHud.h"

#include <ranges>

#include "client/ui/hud/SharedHUD.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/CameraUtils.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/data/WorldManager.h"

namespace WylGameplay {

engine::Ref<toolkit::Panel> ModeHud::PanelOf(const Hux::WindowInfo& window) {
  return window.screenObject ? window.screenObject->Get<toolkit::Panel>() : nullptr;
}

Hux::WindowInfoPtr ModeHud::Open(const Hux::WindowLayer* layer, const std::string& name, std::string sourceName) {
  const auto initInfo = std::make_shared<Hux::WindowInitInfo>();
  initInfo->sourceName = std::move(sourceName);
  const auto window = Hux::WindowManager::Instance()->Open(layer, name, initInfo);
  // One window and one view requested together make 2; each callback subtracts 1. The callbacks
  // hold the counter through a shared_ptr, so it stays valid if this ModeHud is reset or destroyed
  // first.
  ++*pendingCount_;
  window->AddListenerOnce(Hux::WindowInfo::Event::TransitionInEnd,
                          [missing = pendingCount_](const Hux::WindowInfoPtr& opened) {
                            // Hides the window when its own opening transition ends. Calling Show
                            // earlier would have no lasting effect, since this sets alpha back to
                            // 0.
                            if (const auto panel = PanelOf(*opened)) panel->alpha = 0;
                            --*missing;
                          });
  return windows_.emplace_back(window);
}

void ModeHud::Render(const ReactiveViewLayer::ElementPtr& element, const Object& parent, const Parameters& parameters) {
  ++*pendingCount_;
  ReactiveViewLayer::ViewContext::RenderHierarchy(element, parent, parameters,
                                                  [missing = pendingCount_] { --*missing; });
}

void ModeHud::Show() const {
  for (const auto& window : windows_) {
    if (const auto panel = PanelOf(*window)) panel->alpha = 1;
  }
}

void ModeHud::FadeIn(int frameDelay) const {
  std::vector<engine::Ref<toolkit::Panel>> panels;
  for (const auto& window : std::views::reverse(windows_)) panels.push_back(PanelOf(*window));
  Hux::UIUtils::FadeInPanels(std::move(panels), frameDelay);
}

engine::Routine ModeHud::ShowShared(HomeButtonType homeButton) {
  *this = {};
  // The assignment above dropped the old windows and the old counter, so late callbacks of earlier
  // requests cannot disturb this count. The ModeHud must live until the routine ends.
  const auto overlay = Open(QueltWindowLayer::Overlay(), "WorldModeOverlay");
  while (!IsComplete()) co_await engine::NextFrame();
  // Needs the finished overlay, because CreateRoot dereferences its screenObject.
  Render(ReactiveViewLayer::ViewContext::Element<SharedHUD>("SharedHUD", {.homeButtonType = homeButton}),
         CreateRoot(*overlay, "ViewRootSharedHUD"), MakeViewContext(WorldCameraStore::Instance().Camera()));
  while (!IsComplete()) co_await engine::NextFrame();
  Show();
}

ModeHud::Object ModeHud::CreateRoot(const Hux::WindowInfo& window, std::string name) {
  engine::SceneObject* root = engine::SceneObject::Create(std::move(name), window.screenObject.Get());
  // Puts the root on the same layer as the window it belongs to.
  root->SetLayer(window.screenObject->Layer());
  return root;
}

ModeHud::Parameters ModeHud::MakeViewContext(const engine::Ref<engine::Camera>& worldCamera) {
  return {{"continentContext", WorldManager::PrimaryContinentContext()},
          {"uiCamera", engine::Ref<engine::Camera>(CameraUtils::UICamera())},
          {"worldCamera", worldCamera}};
}

}  // namespace WylGameplay
