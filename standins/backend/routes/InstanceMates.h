#pragma once

#include <string>

#include "standins/backend/routes/Instances.h"

namespace standins {

// Mates: the computer players in a squad, who act there like players. They pause between steps, and while no player of
// the alliance is online.

void ScheduleMateSteps(Call& call, const AvE::AvEData& run);  // schedules the mates' steps in all squads
// Has one of the squad's mates take a step, and completes it immediately.
void TakeMateStepNow(Call& call, const std::string& instanceId);

}  // namespace standins
