#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Holds the list of what happened to the player lately.
class LogManager : public Hux::Zentro::SubSystemShell {};
