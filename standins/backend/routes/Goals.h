#pragma once

#include <cstdint>
#include <string_view>

#include "standins/backend/Call.h"

namespace standins {

// Counts what a player has done: in total, and for the day, which begins at midnight in the player's time zone.
void CountForGoals(Call& call, std::int64_t uid, std::string_view action, std::int64_t amount);
// Returns the player's counts by id. StatsOf returns further counts.
engine::Json GoalCountsOf(Call& call, const engine::Json& player);
void SetGoalCount(Call& call, const engine::Json& player, std::string_view id, std::int64_t count);
// Returns the login data: the player's counts, the daily goals, and which of them are claimed.
engine::Json GoalsLoginData(Call& call);

}  // namespace standins
