#pragma once

#include "client/session/FeatureKillManager.h"

// Who takes part in a rally that gathers. It is still to come.
struct PendingRallyDetailsControllerView {
  static void Open() { FeatureKillManager::DisabledUI(); }
};
