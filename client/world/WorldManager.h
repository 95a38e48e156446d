#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Asks the world server for the map, and sends it what the player does there.
class WorldManager : public Hux::Zentro::UpdatableShell {};
