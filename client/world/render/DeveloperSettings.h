#pragma once

#include <string>

#include "engine/core/Math.h"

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
  std::string testWindowName;         // window to open at the start, instead of a mode
  std::string testEvent;              // TestEvent to dispatch at the start, if `testWindowName` is empty
  std::string defaultModeOrScene;     // initial mode, popup or "event:NAME"; empty: lets the developer choose
  DayPhaseOverride dayPhaseOverride = DayPhaseOverride::None;

  // ---- Without effect in the game
  bool skipServerSelect = false, skipEditorShaderFixup = false, enableResponsiveInput = true;
  float testValue = 0;
  engine::Color testColor{1, 1, 1, 1};
  engine::Vector4 testVector{0};
  engine::Vector3 testVector2{0};
};
