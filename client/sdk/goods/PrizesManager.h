#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds the prizes that wait for the player to claim them.
class PrizesManager : public AutoRefreshingShell {
 public:
  PrizesManager() : AutoRefreshingShell("prizes", 3) {}
};

}  // namespace Hux::Zentro
