#pragma once

#include <memory>
#include <string>

#include "client/core/runtime/Action.h"
#include "client/ui/window/Window.h"

// The base of screens that celebrate something. A tap anywhere closes them.
class CelebrationScreen : public Hux::Window {
 public:
  void SetupWindow() override;

 protected:
  // The callback comes when it has closed.
  static Hux::WindowInfoPtr Show(const std::string& name, engine::Value data, const Hux::Action<>& closeCallback);

 private:
  struct InitInfo : Hux::WindowInitInfo {
    Hux::Action<> closeCallback;
  };
  void CloseRequest(engine::SceneObject*);

  std::shared_ptr<InitInfo> m_initInfo;
  float m_delayTime = 0;  // until then a first tap does not count: it was meant for what was there before
  int m_clickCount = 0;
};
