#pragma once

#include <string>

#include "standins/backend/routes/Instances.h"

namespace standins {

// The computer players in a squad, who act there like players. They pause between steps, and while no player of the
// alliance is online.

void PlanMateSteps(Call& call, const AvE::AvEData& run);    // schedules their steps in all squads
void ActAsMate(Call& call, const std::string& instanceId);  // one of them takes a step, which is completed immediately

}  // namespace standins
