#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Fetches and loads the rules of the game.
class RulesManager : public Hux::Zentro::AutoRefreshingShell {
 public:
  RulesManager() : AutoRefreshingShell("rules", 1) {}
};
