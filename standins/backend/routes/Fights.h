#pragma once

#include <cstdint>
#include <string_view>

#include "standins/backend/World.h"

namespace standins {

// Armies that meet: the winner takes what there is, and all go home. Against a camp a player can fight himself.

void BeginFight(Call& call, WorldShared::EntityData army);  // where it stands
// Of the armies that a player has in that battle; `health` is what his commander has left.
void EndFight(Call& call, std::int64_t uid, std::string_view battleId, bool isWon, double health);

}  // namespace standins
