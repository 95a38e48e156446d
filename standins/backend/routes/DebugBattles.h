#pragma once

#include <string_view>

#include "client/rules/data/CombatInstanceData.h"
#include "standins/backend/battle/BattleSetup.h"
#include "standins/backend/Call.h"

namespace standins {

// Battles that who works on the game puts together, where cheats are allowed. They belong to no player, nobody's commander
// is hurt, and nobody wins anything.

bool IsDebugBattle(const engine::Json& battle);
engine::Json FindDebugBattle(const Call& call, std::string_view battleId);  // its record; null once it is over
void EndDebugBattle(Call& call, const CombatInstanceData& battle, const BattleResults& results);  // players hear of it

}  // namespace standins
