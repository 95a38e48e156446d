#pragma once

#include <cstdint>

#include "standins/backend/Call.h"

namespace standins {

// Raids: computer players of the other side attack a player's base alone, to steal goods. Only computer players whose
// own base can be attacked in return take part.

// Sends a raider, who arrives after that many seconds. Returns false if nobody can attack.
bool SendRaider(Call& call, std::int64_t owner, double secondsUntilArrival);
void ScheduleRaids(Call& call);  // plans raids if --siege is set; call it when the player is on the continent

}  // namespace standins
