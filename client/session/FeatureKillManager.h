#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Knows which features of the game the backend has switched off.
class FeatureKillManager : public Hux::Zentro::AutoRefreshingShell {
 public:
  FeatureKillManager() : AutoRefreshingShell("featurekill", 1) {}
};
