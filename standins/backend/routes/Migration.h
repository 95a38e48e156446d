#pragma once

#include "standins/backend/Call.h"

namespace standins {

// Repairs what earlier versions of the game have left in a saved world. Does so only once.
void MigrateWorld(Call& call);

}  // namespace standins
