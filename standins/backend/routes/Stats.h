#pragma once

#include <cstdint>

#include "standins/backend/Call.h"

namespace standins {

// Returns a player's stats, by the names that clients know: "pcs" is the renown, which is the sum of "pbs" for
// buildings, "pls" for the player's level, "phs" for victories and "pts" for troops; "lvl" and "cul" are the level of
// the commons.
engine::Json StatsOf(Call& call, std::int64_t uid);
engine::Json StatsLoginData(Call& call);           // login data: the player's stats and goals
void NotifyOfStats(Call& call, std::int64_t uid);  // notifies the player of changes

}  // namespace standins
