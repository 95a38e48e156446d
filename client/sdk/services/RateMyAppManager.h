#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Knows when the player may be asked to rate the game.
class RateMyAppManager : public SubSystemShell {};

}  // namespace Hux::Zentro
