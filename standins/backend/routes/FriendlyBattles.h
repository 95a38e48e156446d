#pragma once

#include "client/rules/data/CombatInstanceData.h"
#include "standins/backend/Call.h"

namespace standins {

// Who signs in or joins an alliance hears what became of the battles that its chat offers.
void TellOfFriendlyBattles(Call& call, std::int64_t uid);
engine::Json ChallengeOf(Call& call, std::int64_t uid);  // for which he waits; null without one
void EndFriendlyBattle(Call& call, const CombatInstanceData& battle);  // its alliance hears that it can be replayed

}  // namespace standins
