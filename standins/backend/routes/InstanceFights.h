#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/rules/data/CombatInstanceData.h"
#include "standins/backend/routes/Fights.h"
#include "standins/backend/routes/Instances.h"

namespace standins {

// Battles on the islands: against camps, and against bosses, the masters of the mist.

AvE::NPCData* FindAvailableEnemy(AvE::NodeData& node);  // next enemy that can be attacked, or null
bool IsFighting(const AvE::InstanceData& map, std::int64_t uid);
// OnClient: runs on the player's own client. OnServer: runs on the battle server. ResultOnly: is never played, and only
// gets a result.
enum class BattleMode { OnClient, OnServer, ResultOnly };
CombatInstanceData BeginIslandFight(Call& call, const SquadMember& member, const AvE::NodeData& node,
                                    AvE::NPCData& enemy, std::string_view commanderId, BattleMode mode);

struct IslandFight {
  const CombatInstanceData& battle;
  const CombatParticipantResultData& ownResult;
  const CombatParticipantResultData* enemyResult = nullptr;  // null if unknown
};
// Stores the effects of the fight on the islands, and notifies the alliance. Returns what the player has won.
Spoils EndIslandFight(Call& call, const IslandFight& fight);

}  // namespace standins
