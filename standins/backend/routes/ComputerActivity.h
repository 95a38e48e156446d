#pragma once

#include <cstdint>

#include "standins/backend/Call.h"

namespace standins {

// What computer players do on their own when something happens. They use the same requests as players.

void MarkActive(Call& call, std::int64_t uid);  // shows the player as active to their alliance
void ScheduleApplications(Call& call);          // some of them ask to join the alliance that the player has founded
// Has the computer players among those who may answer an invitation or a request do so after a while.
void ScheduleAnswers(Call& call, const engine::Json& alliance, const engine::Json& invite);
void ScheduleAllianceActivity(Call& call);  // at login: starts what they do while a player of their alliance is online

}  // namespace standins
