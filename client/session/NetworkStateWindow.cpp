/*
 * Opens a window by its class name and fills it with a NetworkStateComponent, rendered into a new
 * scene object made for the window's own object, before the base class does its setup.
 */
#include "client/session/NetworkStateWindow.h"

#include "client/session/LoadingOverlay.h"
#include "client/session/NetworkStateComponent.h"

REGISTER_CLASS(NetworkStateWindow, Hux::Window);

void NetworkStateWindow::Initialize() { OpenLoadingOverlay("NetworkStateWindow"); }

void NetworkStateWindow::SetupWindow() {
  using ReactiveViewLayer::ViewContext;
  ViewContext::RenderHierarchy(ViewContext::Element<NetworkStateComponent>("NetworkStateComponent"),
                               engine::SceneObject::Create("NetworkStateRoot", &Owner()));
  Window::SetupWindow();
}
