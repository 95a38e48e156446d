#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Fetches and loads the texts that belong to the rules.
class PyxLocalizationManager : public Hux::Zentro::AutoRefreshingShell {
 public:
  PyxLocalizationManager() : AutoRefreshingShell("pyxlocalization", 1) {}
};
