#pragma once

#include "client/kernel/Cog.h"

namespace WylCombatSim {

// Tells the simulation when a player is replaced.
class PlayerManagerRelay : public WylCommon::Cog<PlayerManagerRelay> {};

}  // namespace WylCombatSim
