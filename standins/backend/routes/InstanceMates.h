#pragma once

#include "standins/backend/routes/Instances.h"

namespace standins {

// The simulated people in a squad, who do there what players do. They pause between two steps, and while no player of
// the alliance is online.

void GoOnWithMates(Call& call, const AvE::AvEData& run);    // in all squads
void ActAsMate(Call& call, const std::string& instanceId);  // one of them takes a step, which is complete at once

}  // namespace standins
