#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Holds the player's bases and their buildings.
class BaseManager : public Hux::Zentro::UpdatableShell {};
