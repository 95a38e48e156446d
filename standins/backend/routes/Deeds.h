#pragma once

#include "standins/backend/Call.h"

namespace standins {

// What the people do by themselves when something causes it. They do it as players do: by requests.

void MarkActive(Call& call, std::int64_t uid);  // his alliance has just seen him
void HearOfAlliance(Call& call);  // which the player of the call has founded: some ask for a place in it
void AnswerLater(Call& call, const engine::Json& alliance, const engine::Json& invite);  // where it is for them
void GoOnWith(Call& call);  // the player signs in: what they do while somebody of their alliance is there

}  // namespace standins
