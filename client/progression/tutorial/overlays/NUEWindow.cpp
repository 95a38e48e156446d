/*
 * Runs the base setup, then moves the window to its parent's origin.
 */
#include "client/progression/tutorial/overlays/NUEWindow.h"

#include "engine/scene/SceneObject.h"

REGISTER_CLASS(NUEWindow, Hux::Window);

void NUEWindow::SetupWindow() {
  Window::SetupWindow();
  Owner().SetLocalPosition(engine::Vector3(0));
}
