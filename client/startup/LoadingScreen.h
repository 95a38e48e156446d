#pragma once

#include "client/ui/window/Window.h"

namespace Hux {

// Covers the screen while the game loads. It waits out of sight until the window manager shows it.
class LoadingScreen : public Window {
 protected:
  void WindowReady() override { HideWindow(); }
};

}  // namespace Hux
