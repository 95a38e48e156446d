#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Fetches and loads the numbers that balance the game.
class BalanceDataManager : public Hux::Zentro::AutoRefreshingShell {
 public:
  BalanceDataManager() : AutoRefreshingShell("balancedata", 1) {}
};
