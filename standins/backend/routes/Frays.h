#pragma once

#include "client/rules/data/CombatInstanceData.h"
#include "standins/backend/routes/Fights.h"

namespace standins {

// Lobbies, in which six gather for a battle of three against three. Neighbors have two that players can join, and take
// the places that players leave free. "fray-ID" is one of them:
//
//   lobby     in the shape that clients read
//   sponsor   the name of who has opened it
//   next      the event by which the next neighbor comes
//   fillsAt   when they take all that is free by then
//
// "frays" lists them by their ids, until some time after they are over. The battle has the id of its lobby.

bool IsOfLobby(const CombatInstanceData& battle);
// A battle of one is over, which has hurt nobody: who has won gets a little.
Spoils PayScuffle(Call& call, const CombatInstanceData::Player& player, bool isWon);
void EndScuffle(Call& call, const CombatInstanceData& battle);

}  // namespace standins
