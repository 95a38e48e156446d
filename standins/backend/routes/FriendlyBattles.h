#pragma once

#include <cstdint>
#include <vector>

#include "client/rules/data/CombatInstanceData.h"
#include "standins/backend/Call.h"

namespace standins {

// Tells a player who signs in or joins an alliance which of the battles offered in its chat have begun or ended.
void NotifyOfFriendlyBattles(Call& call, std::int64_t uid);
engine::Json ChallengeOf(Call& call, std::int64_t uid);  // the player's open challenge, or null
// Ends the player's open challenge, if any, so that their alliance's chat no longer offers it.
void WithdrawChallenge(Call& call, std::int64_t uid);
void EndFriendlyBattle(Call& call, const CombatInstanceData& battle);  // has the alliance's chat offer the replay

// Returns the other players of the alliance who are online. For `kReservedForAlliesSeconds`, computer players leave
// friendly battles and lobbies to them.
std::vector<std::int64_t> OnlineAllies(Call& call, std::int64_t uid);
constexpr std::int64_t kReservedForAlliesSeconds = 300;

}  // namespace standins
