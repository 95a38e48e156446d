#pragma once

#include "standins/backend/routes/Instances.h"

namespace standins {

// The people in a squad, who do there what players do. Each waits for a while between two steps, and nobody goes on
// while no player of the alliance is there.

void GoOnWithMates(Call& call, const AvE::AvEData& run);  // in all squads
void ActAsMate(Call& call, const std::string& instanceId);  // one of them does one thing, and has done it

}  // namespace standins
