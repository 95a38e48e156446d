#pragma once

#include "standins/backend/Call.h"

struct BuildingConfig;

namespace standins {

// These return what a command about the player's home base refers to; null if the player has nothing with that id.
engine::Json FindBase(const Call& call, const engine::Json& command);
engine::Json FindBuilding(const Call& call, const engine::Json& command);
const BuildingConfig* BuildingConfigOf(const engine::Json& building);
// Sends the whole base to a client that has calculated something else, for example because its clock is behind.
void ShowBase(Call& call, const engine::Json& command);

}  // namespace standins
