#pragma once

#include <string_view>

#include "client/session/PlayerProfileManager.h"

// What the player has switched on and off.
struct SettingsUtils {
  struct SettingsChanged {};  // an action: the player has saved other settings

  static constexpr std::string_view kSoundFXPrefID = "SOUND_FX";
  static constexpr std::string_view kSoundMusicPrefID = "SOUND_MUSIC";
  static constexpr std::string_view k60FPSPrefID = "60_FPS";

  static bool IsSoundFXEnabled() { return PlayerProfileManager::GetPreference(kSoundFXPrefID, true); }
  static bool IsMusicEnabled() { return PlayerProfileManager::GetPreference(kSoundMusicPrefID, true); }
  static bool Is60FPSEnabled() { return PlayerProfileManager::GetPreference(k60FPSPrefID, false); }
};
