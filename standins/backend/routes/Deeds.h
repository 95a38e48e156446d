#pragma once

#include "standins/backend/Call.h"

namespace standins {

// What the simulated people do on their own when something happens. They use the same requests as players.

void MarkActive(Call& call, std::int64_t uid);  // shows the player as active to their alliance
void HearOfAlliance(Call& call);                // some people ask to join the alliance that the player has founded
void AnswerLater(Call& call, const engine::Json& alliance, const engine::Json& invite);  // answers by simulated people
void GoOnWith(Call& call);  // at login: starts what people do while a player of their alliance is online

}  // namespace standins
