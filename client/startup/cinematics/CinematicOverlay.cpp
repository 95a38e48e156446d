#include "client/startup/cinematics/CinematicOverlay.h"

namespace WylApp {

REGISTER_CLASS(CinematicOverlay, Hux::Window);

void CinematicOverlay::SetupWindow() {
  Window::SetupWindow();
  instance_ = this;
}

void CinematicOverlay::TeardownWindow() {
  Window::TeardownWindow();
  instance_ = nullptr;
}

}  // namespace WylApp
