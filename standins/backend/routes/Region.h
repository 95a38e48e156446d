#pragma once

#include "standins/backend/Call.h"

struct BuildingConfig;

namespace standins {

// Returns the player's base that the command names, or null.
engine::Json FindBase(const Call& call, const engine::Json& command);
engine::Json FindBuilding(const Call& call, const engine::Json& command);  // the command's building, or null
const BuildingConfig* BuildingConfigOf(const engine::Json& building);      // null for an unknown type
// Sends the whole base to a client that has calculated something else, for example because its clock is behind.
void SendBase(Call& call, const engine::Json& command);

}  // namespace standins
