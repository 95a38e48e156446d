#pragma once

#include "client/session/FeatureKillManager.h"

// Who is the best at what.
struct LBOverviewPopup {
  static void Open() { FeatureKillManager::DisabledUI(); }
};
