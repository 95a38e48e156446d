#pragma once

#include "client/core/simulation/FrameRecord.h"
#include "engine/core/Json.h"

namespace WylCombatSim {

// Summarizes what each player has on the battlefield, by player index: enough to detect that two machines no longer
// simulate the same battle.
engine::Json DigestPlayers(const SimLogicStruct& frame);

}  // namespace WylCombatSim
