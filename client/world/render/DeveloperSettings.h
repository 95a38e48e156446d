#pragma once

#include <string>

// Switches for those who work on the game. Players have them as they stand here.
struct DeveloperSettings {
  static DeveloperSettings& Instance() {
    static DeveloperSettings settings;
    return settings;
  }

  bool isOn = false;  // without it, nothing that is for developers can be reached

  enum class DayPhaseOverride { None, AlwaysDay, AlwaysNight };

  bool disableAudio = false;          // the game is silent
  bool isStressTest = false;          // battle after battle, without a hand
  bool writeLoginDataToDisk = false;  // beside what the game keeps, as loginData_ID.json
  std::string defaultModeOrScene;     // the mode, popup or "event:NAME" that the game begins with; empty: a choice
  DayPhaseOverride dayPhaseOverride = DayPhaseOverride::None;
};
