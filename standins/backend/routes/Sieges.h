#pragma once

#include "standins/backend/battle/BattleSetup.h"
#include "standins/backend/routes/Fights.h"

namespace standins {

// Sieges: a rally fights the defenders of a place, or a single army fights several. One army of each side fights at a
// time. A defeated army is out, and a side has lost when it has no army left.

void BeginSiege(Call& call, WorldShared::EntityData attacker);  // at the attacker's position
// If the target is an enemy's base with a shield, tells its owner by mail that the attacker was driven off. Call this
// where an attack that was under way does not take place.
void NotifyIfShielded(Call& call, const World::Entity& target, const WorldShared::EntityData& attacker);
// Gives the player the rewards for a battle of a siege, and returns them.
Spoils RewardRound(Call& call, const CombatInstanceData& battle, const CombatInstanceData::Player& player,
                   const BattleScore& score);
// Applies the results of a battle of a siege, then plans the next one or ends the siege.
void EndRound(Call& call, const CombatInstanceData& battle, const BattleResults& results);

}  // namespace standins
