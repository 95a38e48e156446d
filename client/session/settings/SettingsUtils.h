#pragma once

#include <string_view>

#include "client/session/PlayerProfileManager.h"

// The player's settings, and functions that open the pages for them.
struct SettingsUtils {
  struct SettingsChanged {};  // the action that is dispatched after the player has changed settings

  static constexpr std::string_view kNotifBaseBuildings = "NOTIF_BASE_BUILDINGS";
  static constexpr std::string_view kNotifBaseCrafts = "NOTIF_BASE_CRAFTS";
  static constexpr std::string_view kNotifBaseCollectors = "NOTIF_BASE_COLLECTORS";
  static constexpr std::string_view kNotifBaseBoats = "NOTIF_BASE_BOATS";
  static constexpr std::string_view kNotifCommanderHealed = "NOTIF_COMMANDER_HEALED";
  static constexpr std::string_view kNotifStaminaRecharged = "NOTIF_GENERAL_STAMINA";
  static constexpr std::string_view kNotifAvEAPRefresh = "NOTIF_AVE_AP_REFRESH_NOTIF";
  static constexpr std::string_view kNotifBonusReady = "NOTIF_GENERAL_BONUS";
  static constexpr std::string_view kNotifStoreRefreshed = "NOTIF_GENERAL_STORE";
  static constexpr std::string_view kSoundFXPrefID = "SOUND_FX";
  static constexpr std::string_view kSoundMusicPrefID = "SOUND_MUSIC";
  static constexpr std::string_view k60FPSPrefID = "60_FPS";
  static constexpr std::string_view kNotificationsPage = "notifications";
  static constexpr std::string_view KGeneralPage = "general";

  static bool IsNotificationEnabled(std::string_view notifId) {
    return PlayerProfileManager::GetPreference(notifId, /*defaultVal=*/true);
  }
  static bool IsSoundFXEnabled() { return PlayerProfileManager::GetPreference(kSoundFXPrefID, /*defaultVal=*/true); }
  static bool IsMusicEnabled() { return PlayerProfileManager::GetPreference(kSoundMusicPrefID, /*defaultVal=*/true); }
  static bool Is60FPSEnabled() { return PlayerProfileManager::GetPreference(k60FPSPrefID, /*defaultVal=*/false); }

  static void BuildSettingsMenu();  // opens the menu that leads to the pages below
  static void ShowGeneralSettings();
  static void ShowNotificationSettings();
  static void ShowAccount();
  static void ShowBlockedUsers();
  static void ShowSupport();
  static void ShowCredits();
  static void ShowLegal();
  static void ShowLanguage() {}  // the game uses the device's language, so there is no page for it

  // Pages whose addresses come from the backend. Without an address nothing opens.
  static void ShowTermsOfUse();
  static void ShowGenericTermsOfUse() { ShowTermsOfUse(); }
  static void ShowPrivacyPolicy();
  static void ShowGenericPrivacyPolicy() { ShowPrivacyPolicy(); }
  static void ShowAdChoices();
  static void ShowAttributions();
  static void ShowFurtherNotice();
  static void ShowDontSellInfo();
};
