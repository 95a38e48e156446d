#pragma once

#include <string_view>

#include "client/rules/data/CombatInstanceData.h"
#include "standins/backend/battle/BattleSetup.h"
#include "standins/backend/Call.h"

namespace standins {

// Battles that developers set up, where cheats are allowed. They belong to no player, don't hurt commanders, and have
// no rewards.

bool IsDebugBattle(const engine::Json& battle);
engine::Json FindDebugBattle(const Call& call, std::string_view battleId);  // its record; null once it is over
void EndDebugBattle(Call& call, const CombatInstanceData& battle, const BattleResults& results);  // notifies players

}  // namespace standins
