#pragma once

#include <cstdint>

#include "standins/backend/Call.h"

namespace standins {

// Returns the stores whose goods change regularly, and the chests of the commander store, as sent at login.
engine::Json UpdateStores(Call& call);
// Empties the stores of the call's player, who then gets new goods. Call it when the player's side has changed.
void ClearStores(Call& call);
// Sends the stores that grow with sacred sites to a player who is signed in. Call it when the player's alliance has won
// or lost a site, and when the player has changed to an alliance with other sites.
void SendSiteStores(Call& call, std::int64_t uid);

}  // namespace standins
