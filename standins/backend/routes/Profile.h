#pragma once

#include "standins/backend/Call.h"

namespace standins {

// Renames all players and alliances whose stored names would not be accepted today. Does so only once.
void MendNames(Call& call);

}  // namespace standins
