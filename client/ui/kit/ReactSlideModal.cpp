/*
 * Opens a dialog on the modal layer for a view that animates itself, so setup only adds the
 * background that closes it, renders the view and finishes with the base class.
 */
#include "client/ui/kit/ReactSlideModal.h"

#include "client/ui/kit/NoxModal.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"

REGISTER_CLASS(ReactSlideModal, Hux::Window);

Hux::WindowInfoPtr ReactSlideModal::Open(const std::shared_ptr<InitInfo>& info) {
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Modal(), "ReactSlideModal", info);
}

void ReactSlideModal::SetupWindow() {
  const auto info = ReactHost::InitInfo<InitInfo>(*this);
  NoxModal::AddBackground(*this, {this, &ReactSlideModal::OnClickBackground});
  ReactHost::Render(*this, info->view);
  Window::SetupWindow();
}

void ReactSlideModal::OnClickBackground(engine::SceneObject*) { CloseWindow(); }
