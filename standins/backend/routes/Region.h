#pragma once

#include "standins/backend/Call.h"

struct BuildingConfig;

namespace standins {

// What a command about the player's home base is about. Null where he has none of the id that it names.
engine::Json FindBase(const Call& call, const engine::Json& command);
engine::Json FindBuilding(const Call& call, const engine::Json& command);
const BuildingConfig* BuildingConfigOf(const engine::Json& building);
// For a client that has reckoned otherwise, such as with a clock that is behind.
void ShowBase(Call& call, const engine::Json& command);

}  // namespace standins
