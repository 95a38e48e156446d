#pragma once

#include <string>

#include "standins/backend/routes/Instances.h"

namespace standins {

// The computer players in a squad, who act there like players. They pause between steps, and while no player of the
// alliance is online.

void ScheduleMateSteps(Call& call, const AvE::AvEData& run);  // schedules their steps in all squads
void TakeMateStepNow(Call& call,
                     const std::string& instanceId);  // one of them takes a step, which is completed immediately

}  // namespace standins
