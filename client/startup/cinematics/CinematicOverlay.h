#pragma once

#include "client/ui/window/Window.h"

namespace WylApp {

// A window for what a cinematic shows in front of its scene, such as portraits.
class CinematicOverlay : public Hux::Window {
 public:
  static CinematicOverlay* Instance() { return instance_.Get(); }  // null while it is not open

  void SetupWindow() override;
  void TeardownWindow() override;

 private:
  static inline engine::Ref<CinematicOverlay> instance_;
};

}  // namespace WylApp
