#pragma once

#include "client/session/FeatureKillManager.h"

// The rallies that others can still join. There are none yet.
struct PendingRallyListControllerView {
  static void Open() { FeatureKillManager::DisabledUI(); }
};
