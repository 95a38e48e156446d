/*
 * Prepares the popup window around an alliance profile. The init data names the alliance, which
 * sets the currency display and is passed to the AllianceInfoView that draws the content. When the
 * view reports that the player has left, it calls ClosePopup, which runs the opener's callback and
 * closes the window.
 */
#include "client/social/alliance/AllianceInfoPopup.h"

#include "client/social/alliance/AllianceInfoView.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/kit/ReactHost.h"
#include "client/ui/window/MakeClosingData.h"
#include "engine/core/Log.h"

REGISTER_CLASS(AllianceInfoPopup, NoxPopup);

void AllianceInfoPopup::SetupWindow() {
  const auto info = std::dynamic_pointer_cast<InitInfo>(Info()->initData);
  if (!info) {
    const char* error = Info()->initData ? "initInfo data structure missing." : "initData is missing.";
    engine::log::Error("AllianceInfoPopup > SetupWindow > {}", error);
    return NoxPopup::SetupWindow();
  }
  const bool isOwn = info->aid == AllianceUtils::LocalAID();
  SetHudState(HUDVisibilityFlags::Minimal, isOwn ? HUDCurrencyFlags::AllianceInfo : HUDCurrencyFlags::Minimal,
              "ID_ALLIANCE_PROFILE");
  NoxPopup::SetupWindow();
  ReactHost::Render(*this,
                    ReactiveViewLayer::ViewContext::Element<AllianceInfoView>("AllianceInfoView", {.aid = info->aid}));
}

// The callback runs before the window closes and is optional. Without usable init data the window
// still closes.
void AllianceInfoPopup::ClosePopup() {
  const auto info = std::dynamic_pointer_cast<InitInfo>(Info()->initData);
  if (info && info->confirmationCallback) info->confirmationCallback();
  CloseWindow(Hux::MakeClosingData(true));
}
