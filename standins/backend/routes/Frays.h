#pragma once

#include "client/rules/data/CombatInstanceData.h"
#include "standins/backend/routes/Fights.h"

namespace standins {

// Lobbies, in which six players gather for a battle of three against three. Clients call a lobby a fray, its battle a
// scuffle, and each of its slots a party. Computer players always have two lobbies that players can join, and take
// slots that players leave free. "fray-ID" holds one lobby:
//
//   lobby     in the format that clients read
//   sponsor   name of whoever opened it
//   next      id of the event that adds the next computer player
//   fillsAt   time at which computer players take all slots that are still free
//   joinedAt  time at which the last player joined
//
// "frays" lists the ids of all lobbies, until some time after they are over. The battle has the id of its lobby.

bool IsLobbyBattle(const CombatInstanceData& battle);
// Rewards a player after a lobby's battle, in which nobody is hurt, and returns the spoils. With `isRewarded`, which is
// set for winners who have taken part, the battle counts as a victory and brings a small reward.
Spoils RewardScuffle(Call& call, const CombatInstanceData::Player& player, bool isRewarded);
void EndScuffle(Call& call, const CombatInstanceData& battle);

}  // namespace standins
