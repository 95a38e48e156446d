/*
 * Declares a popup whose content is a single view. The public Open gathers the view, the titles
 * and the HUD flags in an InitInfo and passes it to the window manager, and the popup reads it
 * back during setup and re-entry. The name of the view's type serves as the source name, by which
 * Close finds the popup again.
 */
#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/ReactHost.h"

// A popup that shows a view:
//
//   ReactPopup::Open<StorageView>("ID_STORAGE", "", HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Default);
class ReactPopup : public NoxPopup {
 public:
  // Shared between the opener and the window. It is read again whenever the popup is uncovered, so
  // changes to it after opening would show up then.
  struct InitInfo : Hux::WindowInitInfo {
    ReactiveViewLayer::ElementPtr view;
    engine::Value upgradeObject;
    HUDVisibilityFlags hudVisFlags = HUDVisibilityFlags::None;
    HUDCurrencyFlags hudCurrencyFlags = HUDCurrencyFlags::None;
    std::string title, subtitle;
    NoxPopup::LeftButtonProps leftButtonProps;
  };

  template <class T>
  static Hux::WindowInfoPtr Open(const std::string& title, const std::string& subtitle, HUDVisibilityFlags hudVisFlags,
                                 HUDCurrencyFlags hudCurrencyFlags, typename T::Properties props = {},
                                 const engine::Value& upgradeObject = {},
                                 const NoxPopup::LeftButtonProps& leftButtonProps = {}) {
    const auto info = std::make_shared<InitInfo>();
    // Must be set before the next line, which uses the same name as the ID of the element.
    info->sourceName = ReactHost::SourceName<T>();
    info->view = ReactHost::Element<T>(info->sourceName, {}, std::move(props));
    info->upgradeObject = upgradeObject;
    info->hudVisFlags = hudVisFlags;
    info->hudCurrencyFlags = hudCurrencyFlags;
    info->title = title;
    info->subtitle = subtitle;
    info->leftButtonProps = leftButtonProps;
    return Open("ReactPopup", info);
  }
  // Needs the same T as the call to Open, since only the view's type identifies the popup.
  template <class T>
  static void Close(const Hux::WindowInitInfoPtr& closingData = {}) {
    Close(ReactHost::SourceName<T>(), closingData);
  }

  Hux::Action<> OnBackButtonClicked;  // if set, replaces what the back button does
  using NoxPopup::UpdateLeftButton;
  using NoxPopup::UpdateTitleAndSubtitle;

  void OnBackClicked() override;
  void WindowReEntry() override;
  void SetupWindow() override;

 protected:
  // Opens the popup with the template `window`, whose class must be ReactPopup or derive from it.
  static Hux::WindowInfoPtr Open(const std::string& window, const std::shared_ptr<InitInfo>& info);

 private:
  static void Close(const std::string& sourceName, const Hux::WindowInitInfoPtr& closingData);
  void FadeIn();
};
