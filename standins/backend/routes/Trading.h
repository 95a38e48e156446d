#pragma once

#include "client/rules/data/BuildingRows.h"
#include "standins/backend/Call.h"

namespace standins {

// The boats that a building brings at its level, in its base's record. For those of other classes nothing happens.
void AddBoats(Call& call, const engine::Json& command, const BuildingConfig& building);

}  // namespace standins
