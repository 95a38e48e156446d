#pragma once

#include <string_view>

#include "standins/backend/Call.h"

namespace standins {

// Returns the player's commander, by the id in the rules; null if the player does not have them.
engine::Json FindCommander(const Call& call, std::string_view commanderId);
// Sets a commander's health after a fight; after a defeat, a little is left. Does nothing while the player has no place
// to heal commanders.
void SetHealthAfterFight(Call& call, std::string_view commanderId, double health);
// For a player on the tutorial's island, puts a new unit into their deck, so that it fights in their next battle. It
// replaces one card of the unit that the deck has most often. If all cards differ, the deck stays unchanged.
void AddToTutorialDeck(Call& call, std::string_view unitId);

}  // namespace standins
