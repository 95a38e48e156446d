#pragma once

#include "standins/backend/Call.h"

namespace standins {

// Sends the player's profile to everybody whose client probably caches it: the player, their alliance and their
// friends. Skips players who are offline: too many pending pushes end a session, and anybody could cause them by adding
// friends and repeatedly changing a portrait.
void NotifyOfProfile(Call& call);

// Renames all players and alliances whose stored names would not be accepted today. Does so only once.
void RepairNames(Call& call);

}  // namespace standins
