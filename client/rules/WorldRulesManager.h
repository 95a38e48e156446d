#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Fetches and loads the rules of the world map.
class WorldRulesManager : public Hux::Zentro::AutoRefreshingShell {
 public:
  WorldRulesManager() : AutoRefreshingShell("world", 1) {}
};
