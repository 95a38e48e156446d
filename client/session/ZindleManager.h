#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Sends the player's commands to the game server, in order, and shows their effect at once.
class ZindleManager : public Hux::Zentro::UpdatableShell {};
