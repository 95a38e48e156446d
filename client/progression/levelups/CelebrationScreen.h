#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/Window.h"

// The base of screens that celebrate something. A tap anywhere closes them.
class CelebrationScreen : public Hux::Window {
 public:
  void SetupWindow() override;

 protected:
  // Opens the window `name`. Calls `closeCallback` when it has closed for whatever reason, or could not open.
  static Hux::WindowInfoPtr Show(const std::string& name, engine::Value data, const Hux::Action<>& closeCallback,
                                 const Hux::WindowLayer* layer = QueltWindowLayer::Modal());
  virtual void OnTapToClose() {}  // called right before a tap closes the screen

 private:
  void CloseRequest(engine::SceneObject*);

  float m_delayTime = 0;  // game time; an earlier first tap is ignored, as it was meant for the previous screen
  int m_clickCount = 0;
};
