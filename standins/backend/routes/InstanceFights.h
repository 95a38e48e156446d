#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/rules/data/CombatInstanceData.h"
#include "standins/backend/routes/Fights.h"
#include "standins/backend/routes/Instances.h"

namespace standins {

// Battles on the islands: against camps, and against the masters of the mist.

AvE::NPCData* FreeEnemyOn(AvE::NodeData& node);  // next enemy that can be attacked, or null
bool IsFighting(const AvE::InstanceData& map, std::int64_t uid);
// ByOne: runs on the player's own client. ByAnybody: runs on the battle server. ByNobody: is never played, and only
// gets a result.
enum class Watched { ByOne, ByAnybody, ByNobody };
CombatInstanceData BeginIslandFight(Call& call, const SquadMember& member, const AvE::NodeData& node,
                                    AvE::NPCData& enemy, std::string_view commanderId, Watched watched);

struct IslandFight {
  const CombatInstanceData& battle;
  const CombatParticipantResultData& own;
  const CombatParticipantResultData* enemy = nullptr;  // null if unknown
};
// Stores the effects of the fight on the islands, and notifies the alliance. Returns what the player has won.
Spoils EndIslandFight(Call& call, const IslandFight& fight);

}  // namespace standins
