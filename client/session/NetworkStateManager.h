#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Knows how well each connection works, and what the player should hear of it.
class NetworkStateManager : public Hux::Zentro::SubSystemShell {};
