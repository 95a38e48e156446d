#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "client/rules/data/CombatInstanceData.h"
#include "standins/backend/routes/Fights.h"
#include "standins/backend/routes/Instances.h"

namespace standins {

// Battles on the islands: against camps, and against the masters of the mist.

AvE::NPCData* FreeEnemyOn(AvE::NodeData& node);  // the next one whom somebody could attack; null: there is none
bool IsFighting(const AvE::InstanceData& map, std::int64_t uid);
// With nobody to watch it is no battle of its own, and only ends.
enum class Watched { ByOne, ByAnybody, ByNobody };
CombatInstanceData BeginIslandFight(Call& call, const Islander& who, const AvE::NodeData& node, AvE::NPCData& enemy,
                                    std::string_view commanderId, Watched watched);

struct IslandFight {
  const CombatInstanceData& battle;
  const CombatParticipantResultData& own;
  const CombatParticipantResultData* enemy = nullptr;  // null when nobody has told of him
};
// What the player has won. What follows on the islands is kept, and told.
Spoils EndIslandFight(Call& call, const IslandFight& fight);

}  // namespace standins
