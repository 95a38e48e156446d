#pragma once

#include "client/core/runtime/Action.h"
#include "client/ui/window/Window.h"

// Tells the player that one more of his armies can march. A tap anywhere closes it.
class NewArmyPopup : public Hux::Window {
 public:
  struct InitInfo : Hux::WindowInitInfo {
    Hux::Action<> closeCallback;
  };

  static Hux::WindowInfoPtr Open(const Hux::Action<>& closeCallback = {});

  void SetupWindow() override;

 private:
  void CloseRequest(engine::SceneObject*);

  std::shared_ptr<InitInfo> m_initInfo;
  float m_delayTime = 0;  // until then a first tap does not count: it was meant for what was there before
  int m_clickCount = 0;
};
