#pragma once

#include "client/ui/window/Window.h"
#include "toolkit/core/Widget.h"

// The base of dialogs, which open on QueltWindowLayer::Modal(). All around it lies a background that takes taps and,
// unless a dialog wants it otherwise, closes it.
class NoxModal : public Hux::Window {
 public:
  using SceneObject = engine::SceneObject;

  void OnAddedToStack() override;
  void SetupWindow() override;
  virtual void InitBackground();
  virtual void OnClickBackground(SceneObject* clickedObject);

  // The one in the window's template, a SharedComponentInstance in "BgContainer", or else a usual one.
  static SceneObject& AddBackground(Window& window, const Hux::Action<SceneObject*>& onClick);

 protected:
  engine::Ref<toolkit::Widget> background;
};
