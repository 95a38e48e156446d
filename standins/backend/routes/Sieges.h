#pragma once

#include "standins/backend/battle/BattleSetup.h"
#include "standins/backend/routes/Fights.h"

namespace standins {

// Where a rally meets those who defend a place, or an army meets several. One of each side fights at a time; who is
// beaten is out, until one side has nobody left.

void BeginSiege(Call& call, WorldShared::EntityData attacker);  // where it stands
// A battle of two of them is over.
Spoils PayRound(Call& call, const CombatInstanceData& battle, const CombatInstanceData::Player& player, bool isWon);
void EndRound(Call& call, const CombatInstanceData& battle, const BattleResults& results);

}  // namespace standins
