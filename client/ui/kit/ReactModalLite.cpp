/*
 * Opens a dialog without a frame on the modal layer and renders its view, with no layout step
 * afterwards.
 */
#include "client/ui/kit/ReactModalLite.h"

#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(ReactModalLite, Hux::Window);

Hux::WindowInfoPtr ReactModalLite::Open(const std::shared_ptr<InitInfo>& info) {
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Modal(), "ReactModalLite", info);
}

void ReactModalLite::SetupWindow() {
  const auto info = ReactHost::InitInfo<InitInfo>(*this);
  Background->SetActive(info->showBG);
  // Without the background no handler is attached, so the view must offer its own way to close the
  // dialog.
  if (info->showBG) toolkit::Listener::Get(*Background).onClick += {this, &ReactModalLite::OnClickBackground};
  ReactHost::Render(*this, info->view);
  Window::SetupWindow();
}

void ReactModalLite::OnClickBackground(engine::SceneObject*) { CloseWindow(); }
