#pragma once

#include "standins/backend/Call.h"

namespace standins {

// Bundles of goals stand in the player's record, which his client hears whole.

void BeginBundles(Call& call);  // the player of the call signs in: those that he has not begun yet begin now
void GrowBundles(Call& call);   // he has done something that is counted

}  // namespace standins
