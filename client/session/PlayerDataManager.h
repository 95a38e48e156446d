#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Holds what belongs to the player and to no other service.
class PlayerDataManager : public Hux::Zentro::UpdatableShell {};
