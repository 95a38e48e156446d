#pragma once

#include <cstdint>

#include "standins/backend/Call.h"

namespace standins {

// People of the other side who come alone for what a player has at home.

// Somebody sets out at once, and is there after so many seconds. False when nobody can.
bool SendRaider(Call& call, std::int64_t owner, double seconds);
void HearOfHome(Call& call);  // the player is on the continent: with --siege somebody comes by and by

}  // namespace standins
