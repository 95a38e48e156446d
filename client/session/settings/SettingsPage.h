#pragma once

#include "client/session/settings/SettingsUtils.h"
#include "client/ui/kit/NoxPopup.h"

// The base of the pages that the settings menu opens. The way back from them leads to it.
struct SettingsPage : NoxPopup {
  void OnBackClicked() override {
    NoxPopup::OnBackClicked();
    SettingsUtils::BuildSettingsMenu();
  }
};
