#pragma once

#include <atomic>
#include <string_view>

#include "client/core/runtime/Action.h"

namespace Hux {

// The player's volume and unit settings, stored with a signature on the device. Main thread, except that listeners can
// be added and removed on any thread.
struct Options {
  static float SFX() { return GetOption("sfx", 1.f); }
  static void SetSFX(float volume) { SetOption("sfx", volume); }
  static float Music() { return GetOption("music", 1.f); }
  static void SetMusic(float volume) { SetOption("music", volume); }
  static bool UseImperial() { return GetOption("units", defaultUnit) == 1; }
  static void SetUseImperial(bool imperial) { SetOption("units", imperial ? 1 : 0); }
  static inline std::atomic<int> defaultUnit = 0;  // default for the player's country; 1: imperial

  static int GetOption(std::string_view name, int def);
  static float GetOption(std::string_view name, float def);
  static void SetOption(std::string_view name, int value);  // tells listeners, even if nothing changed
  static void SetOption(std::string_view name, float value);

  static void AddSettingsChanged(const Action<>& listener);
  static void RemoveSettingsChanged(const Action<>& listener);
};

}  // namespace Hux
