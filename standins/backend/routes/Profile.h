#pragma once

#include "standins/backend/Call.h"

namespace standins {

// Sends the player's profile to those whose clients are likely to keep it: the player, their alliance and their
// friends. Leaves out players who are not connected: too many waiting pushes end a session, and anybody can add them as
// friends and change a portrait again and again.
void NotifyOfProfile(Call& call);

// Renames all players and alliances whose stored names would not be accepted today. Does so only once.
void RepairNames(Call& call);

}  // namespace standins
