#pragma once

#include "client/session/FeatureKillManager.h"

// What the player can do today, and gets for it.
struct DailyObjectivesWindow {
  static void Open() { FeatureKillManager::DisabledUI(); }
};
