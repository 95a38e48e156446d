#pragma once

#include "client/session/settings/SettingsUtils.h"
#include "client/ui/kit/NoxPopup.h"

// Base of the pages that the settings menu opens. Their back button returns to the menu.
struct SettingsPage : NoxPopup {
  void OnBackClicked() override {
    NoxPopup::OnBackClicked();
    SettingsUtils::BuildSettingsMenu();
  }
};
