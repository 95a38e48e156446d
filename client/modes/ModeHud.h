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

// What a mode shows over its scene, and the views in that scene. All of it is made while the player still sees
// something else, and stays unseen until the mode fades it in:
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
  bool IsComplete() const { return *missing_ == 0; }  // all windows and views that were asked for are there
  void Show() const;                                  // at once
  void FadeIn(int frameDelay = 0) const;              // the window that was opened last comes first
  // For modes that show nothing beside what all have in common. It is seen at the end.
  engine::Routine ShowShared(HomeButtonType homeButton);
  static engine::Ref<toolkit::Panel> PanelOf(const Hux::WindowInfo& window);  // for who shows one by itself

  // An object of its own in a window, for a tree of views.
  static Object RootIn(const Hux::WindowInfo& window, std::string name);
  // What views of the HUD find around them: the continent, the camera of the screens and that of the scene.
  static Parameters ContextOf(const engine::Ref<engine::Camera>& worldCamera);

 private:
  std::vector<Hux::WindowInfoPtr> windows_;
  std::shared_ptr<int> missing_ = std::make_shared<int>(0);
};

}  // namespace WylGameplay
