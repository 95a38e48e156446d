#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/ui/view/ViewContext.h"
#include "client/ui/window/WindowInfo.h"
#include "engine/render/Camera.h"
#include "engine/scene/Routine.h"

enum class HomeButtonType;

namespace WylGameplay {

// The windows that a mode shows over its scene, and the views in that scene. Everything is created while the old mode
// is still visible, and stays hidden until the mode fades it in:
//
//   const auto overlay = hud_.Open(QueltWindowLayer::GameplayOverlay(), "HUDOverlay");
//   while (!hud_.IsComplete()) co_await engine::NextFrame();
//   hud_.Render(ViewContext::Element<ContinentHUD>("ContinentHUD"), overlay->screenObject, parameters);
class ModeHud {
 public:
  using Parameters = ReactiveViewLayer::ViewContext::Parameters;
  using Object = engine::Ref<engine::SceneObject>;

  Hux::WindowInfoPtr Open(const Hux::WindowLayer* layer, const std::string& name, std::string sourceName = {});
  void Render(const ReactiveViewLayer::ElementPtr& element, const Object& parent, const Parameters& parameters);
  bool IsComplete() const { return *pendingCount_ == 0; }  // all requested windows and views exist
  void Show() const;                                       // shows the windows without fading
  void FadeIn(int frameDelay = 0) const;                   // begins with the window that was opened last
  // Opens the HUD that all modes share, and shows it once it is complete. For modes that need no other HUD.
  engine::Routine ShowShared(HomeButtonType homeButton);
  static engine::Ref<toolkit::Panel> PanelOf(const Hux::WindowInfo& window);  // its alpha shows or hides the window

  // Creates an object in a window, as the root of a tree of views.
  static Object CreateRoot(const Hux::WindowInfo& window, std::string name);
  // Returns the context of HUD views: the continent, the UI camera and the world camera.
  static Parameters MakeViewContext(const engine::Ref<engine::Camera>& worldCamera);

 private:
  std::vector<Hux::WindowInfoPtr> windows_;
  std::shared_ptr<int> pendingCount_ = std::make_shared<int>(0);
};

}  // namespace WylGameplay
