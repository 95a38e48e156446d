#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds the messages of the day.
class MOTDManager : public AutoRefreshingShell {
 public:
  MOTDManager() : AutoRefreshingShell("motd", 3) {}
};

}  // namespace Hux::Zentro
