#pragma once

#include "standins/backend/Call.h"

struct BuildingConfig;

namespace standins {

// The buffs of a player, as a session begins with them: those that his account keeps, and those that the buildings of
// his bases give.
engine::Json BuffsOf(Call& call);
// His client hears what a building gives at its new level.
void TellBuffs(Call& call, const BuildingConfig& before, const BuildingConfig& after);

}  // namespace standins
