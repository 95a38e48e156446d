#pragma once

#include "client/core/simulation/FrameRecord.h"
#include "engine/core/Json.h"

namespace WylCombatSim {

// What each player has on the battlefield, by his index: enough to see that two machines no longer simulate the same
// battle.
engine::Json DigestPlayers(const SimLogicStruct& frame);

}  // namespace WylCombatSim
