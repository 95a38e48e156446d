#pragma once

#include <vector>

#include "client/rules/data/CombatInstanceData.h"
#include "standins/backend/Call.h"

namespace standins {

// Who signs in or joins an alliance hears what became of the battles that its chat offers.
void TellOfFriendlyBattles(Call& call, std::int64_t uid);
engine::Json ChallengeOf(Call& call, std::int64_t uid);  // for which he waits; null without one
void EndFriendlyBattle(Call& call, const CombatInstanceData& battle);  // its alliance hears that it can be replayed

// Players of his alliance who play now. Neighbors leave battles to them for a while, in seconds.
std::vector<std::int64_t> FriendsThere(Call& call, std::int64_t uid);
constexpr std::int64_t kWaitsForFriends = 300;

}  // namespace standins
