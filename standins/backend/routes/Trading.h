#pragma once

#include "client/rules/data/BuildingRows.h"
#include "standins/backend/Call.h"

namespace standins {

// Adds the boats that come with this level of a building to the base's record. Does nothing for buildings without
// boats.
void AddBoats(Call& call, const engine::Json& command, const BuildingConfig& building);

}  // namespace standins
