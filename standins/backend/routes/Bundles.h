#pragma once

#include "standins/backend/Call.h"

namespace standins {

// Bundles of goals are part of the player's record, which the client always gets as a whole.

void BeginBundles(Call& call);          // at login: starts the bundles that are new to the player
void UpdateBundleProgress(Call& call);  // call this after the player has done something

}  // namespace standins
