#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds the player's level, and the rewards of those just reached.
class LevelRewardsManager : public UpdatableShell {};

}  // namespace Hux::Zentro
