#pragma once

#include <cstdint>

#include "standins/backend/Call.h"

namespace standins {

// What is counted of any player, by the names that clients know: "pcs" is his renown, made of "pbs" for buildings,
// "pls" for his level, "phs" for commanders and "pts" for troops; "lvl" and "cul" are the level of
// his commons.
engine::Json StatsOf(Call& call, std::int64_t uid);
engine::Json StatsLogin(Call& call);           // the player's own, and what there is
void TellStats(Call& call, std::int64_t uid);  // they have changed

}  // namespace standins
