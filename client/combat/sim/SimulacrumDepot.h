#pragma once

#include "client/kernel/Cog.h"

namespace WylCombatSim {

// Holds the current simulation context and what runs in it.
class SimulacrumDepot : public WylCommon::Cog<SimulacrumDepot> {};

}  // namespace WylCombatSim
