/*
 * Runs a popup around a view. Setup publishes the HUD state from the init info, then renders the
 * view; when the popup is uncovered, it fades in and renders again. Both steps fetch the init info
 * from the window, so the class keeps no copy.
 */
#include "client/ui/kit/ReactPopup.h"

#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/window/WindowManager.h"
#include "toolkit/core/Panel.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(ReactPopup, NoxPopup);

// Lets conditions of the tutorial specify the view that the popup shows.
static const WindowSubject shownView("ReactPopup", [](const Hux::WindowInfo& popup, const std::string& view) {
  // An empty name accepts any view. Otherwise only the part after the last dot counts, so
  // "a.b.StorageView" matches the source "StorageView"; without a dot, npos + 1 wraps to 0 and the
  // whole name is used.
  return view.empty() || popup.IsFrom(view.substr(view.rfind('.') + 1));
});

Hux::WindowInfoPtr ReactPopup::Open(const std::string& window, const std::shared_ptr<InitInfo>& info) {
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), window, info);
}

void ReactPopup::Close(const std::string& sourceName, const Hux::WindowInitInfoPtr& closingData) {
  Hux::WindowManager::Instance()->Close(QueltWindowLayer::Popup(), "ReactPopup", sourceName, closingData);
}

void ReactPopup::FadeIn() {
  // The tween only gets a target alpha, so the panel must be made transparent first.
  if (auto* panel = Owner().Get<toolkit::Panel>()) panel->alpha = 0;
  toolkit::AlphaTween::Begin(Owner(), StyleGuide::QUICK_FADE_DURATION, 1);
}

void ReactPopup::SetupWindow() {
  const auto info = ReactHost::InitInfo<InitInfo>(*this);
  FadeIn();
  SetHudState(info->hudVisFlags, info->hudCurrencyFlags, info->title, info->subtitle, WindowHeaderMode::Title,
              /*level=*/-1, /*alpha=*/1, info->upgradeObject, info->leftButtonProps);
  ReactHost::Render(*this, info->view);
  NoxPopup::SetupWindow();
}

// Renders the view again, because its data may have changed while another popup covered it.
void ReactPopup::WindowReEntry() {
  NoxPopup::WindowReEntry();
  FadeIn();
  ReactHost::Render(*this, ReactHost::InitInfo<InitInfo>(*this)->view);
}

void ReactPopup::OnBackClicked() {
  // The callback replaces closing, so it must close the popup itself if that is wanted.
  if (OnBackButtonClicked) return OnBackButtonClicked();
  CloseWindow();
}
