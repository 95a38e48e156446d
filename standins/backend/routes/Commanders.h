#pragma once

#include <string_view>

#include "standins/backend/Call.h"

namespace standins {

// The player's commander of that row of the rules; null without him.
engine::Json FindCommander(const Call& call, std::string_view commanderId);
// A commander who comes out of a fight with so much health, or a little more when he was beaten. He stays whole as long
// as the player has nowhere to heal him.
void Wound(Call& call, std::string_view commanderId, double health);

}  // namespace standins
