#pragma once

#include <cstdint>
#include <string_view>

#include "standins/backend/Call.h"

namespace standins {

// The log of what happened to a player is in "account.Log", with the latest entry last. This function sets the times of
// a new player's first entries, so that they seem to be from the last few hours.
void DateInitialLogEntries(Call& call);
// Removes rewards that the player has missed. The client would otherwise offer them forever. Rewards that came after
// the last sign-in, and have expired since, can be claimed for another week.
void RemoveExpiredRewards(Call& call);
// Makes entries of battles no longer offer a replay that is gone or belongs to another version.
void HideMissingReplays(Call& call);
void AddToLog(Call& call, std::int64_t uid, engine::Json entry);  // sets the entry's id and time
// Gives the player of the call all rewards in entries of a type, such as "reward", that can still be claimed. Returns
// them.
engine::Json ClaimLogRewards(Call& call, std::string_view type);

}  // namespace standins
