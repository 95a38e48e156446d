#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds what the backend counts of the player's deeds, and the achievements that rest on it.
class StatsManager : public SubSystemShell {};

}  // namespace Hux::Zentro
