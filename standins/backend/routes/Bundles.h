#pragma once

#include "standins/backend/Call.h"

namespace standins {

// Bundles of goals. The player's progress is part of "playerData", which the client always gets as a whole.

void BeginBundles(Call& call);          // called at login: starts the bundles that are new to the player
void UpdateBundleProgress(Call& call);  // call this after the player has done something

}  // namespace standins
