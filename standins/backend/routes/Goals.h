#pragma once

#include <cstdint>
#include <string_view>

#include "standins/backend/Call.h"

namespace standins {

// What a player has done is counted for ever, and for the day, which begins at his own midnight.
void CountForGoals(Call& call, std::int64_t uid, std::string_view deed, std::int64_t amount);
// What is counted of him, by its id, apart from what StatsOf has.
engine::Json CountsOf(Call& call, const engine::Json& player);
void SetCountOf(Call& call, const engine::Json& player, std::string_view id, std::int64_t count);
// What clients begin a session with: what is counted, the goals of the day, and how far the player is.
engine::Json GoalsLogin(Call& call);

}  // namespace standins
