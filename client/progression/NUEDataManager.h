#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Knows how far the player has come in the tutorial.
class NUEDataManager : public Hux::Zentro::SubSystemShell {};
