#pragma once

#include "standins/backend/Call.h"

namespace standins {

// Repairs what earlier versions of the game have left in a saved world. Does so only once.
void RepairOldWorld(Call& call);

}  // namespace standins
