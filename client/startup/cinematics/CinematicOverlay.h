#pragma once

#include "client/ui/window/Window.h"

namespace WylApp {

// Lies over everything while a film plays, for those that write or draw on the screen.
class CinematicOverlay : public Hux::Window {
 public:
  static CinematicOverlay* Instance() { return instance_.Get(); }  // null while it is not open

  void SetupWindow() override;
  void TeardownWindow() override;

 private:
  static inline engine::Ref<CinematicOverlay> instance_;
};

}  // namespace WylApp
