#pragma once

#include "client/rules/data/CombatInstanceData.h"
#include "standins/backend/Call.h"

namespace standins {

void EndFriendlyBattle(Call& call, const CombatInstanceData& battle);  // its alliance hears that it can be replayed

}  // namespace standins
