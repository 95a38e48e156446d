#pragma once

#include <cstdint>

#include "standins/backend/Call.h"

namespace standins {

// Makes computer players act on their own, for example when a player signs in. They use the same requests as players.

void MarkActive(Call& call, std::int64_t uid);  // shows the player as active to their alliance
void ScheduleApplications(Call& call);  // has computer players ask to join the alliance that the player has founded
// Has computer players answer the invitation or request after a while, if it is addressed to them.
void ScheduleAnswers(Call& call, const engine::Json& alliance, const engine::Json& invite);
// Called at login: like ScheduleMemberActivity, but computer players also greet a new player, and no longer lead an
// alliance that players have founded.
void ScheduleAllianceActivity(Call& call);
// Has the computer players of an alliance act for as long as one of its players is online. Schedules nothing twice.
void ScheduleMemberActivity(Call& call, const engine::Json& alliance);

}  // namespace standins
