#pragma once

#include "standins/backend/Call.h"

struct BuildingConfig;
struct ConsumableConfigData;

namespace standins {

// The buffs of a player, as a session begins with them: those that his account keeps, and those that the buildings of
// his bases give.
engine::Json BuffsOf(Call& call);
// His client hears what a building gives at its new level.
void TellBuffs(Call& call, const BuildingConfig& before, const BuildingConfig& after);
// What an item brings for a while. A second one makes it last longer.
void GiveBuffs(Call& call, const ConsumableConfigData& item);

}  // namespace standins
