#pragma once

#include <string>

// Switches for developers. Players always have these defaults.
struct DeveloperSettings {
  static DeveloperSettings& Instance() {
    static DeveloperSettings settings;
    return settings;
  }

  bool isOn = false;  // false: no developer feature can be reached

  enum class DayPhaseOverride { None, AlwaysDay, AlwaysNight };

  bool disableAudio = false;          // the game is silent
  bool isStressTest = false;          // fights one battle after another automatically
  bool writeLoginDataToDisk = false;  // as loginData_ID.json, next to the game's own data
  std::string defaultModeOrScene;     // initial mode, popup or "event:NAME"; empty: lets the developer choose
  DayPhaseOverride dayPhaseOverride = DayPhaseOverride::None;
};
