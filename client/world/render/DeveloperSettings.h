#pragma once

#include <string>

// Switches for those who work on the game. Players have them as they stand here.
struct DeveloperSettings {
  static DeveloperSettings& Instance() {
    static DeveloperSettings settings;
    return settings;
  }

  enum class DayPhaseOverride { None, AlwaysDay, AlwaysNight };

  bool disableAudio = false;          // the game is silent
  bool writeLoginDataToDisk = false;  // beside what the game keeps, as loginData_ID.json
  std::string testWindowName;         // a popup that the game begins with
  std::string defaultModeOrScene;     // or a mode
  DayPhaseOverride dayPhaseOverride = DayPhaseOverride::None;
};
