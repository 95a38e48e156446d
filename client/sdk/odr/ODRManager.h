#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Knows which packages of content there are for this build, and fetches and opens them.
class ODRManager : public AutoRefreshingShell {
 public:
  ODRManager() : AutoRefreshingShell("odr", 1) {}
};

}  // namespace Hux::Zentro
