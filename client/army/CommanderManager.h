#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Holds the player's commanders.
class CommanderManager : public Hux::Zentro::SubSystemShell {};
