#pragma once

#include <cstdint>
#include <string_view>

#include "standins/backend/Call.h"

namespace standins {

// Counts what a player has done, for open events and for goals: won a "fight", gathered goods ("harvest"), upgraded a
// building ("build") or trained troops ("train").
void CountForEventsAndGoals(Call& call, std::int64_t uid, std::string_view action, std::int64_t amount = 1);

}  // namespace standins
