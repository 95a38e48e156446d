#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "standins/backend/World.h"

namespace standins {

// Loot and rewards of sieges.

// Returns each winner's share of the loot, which depends on what their army can carry. A player's base loses these
// goods.
std::vector<std::vector<RedeemerObject>> DivideLoot(Call& call, const WorldShared::EntityData& loser,
                                                    const std::vector<World::Entity>& winners);
// Ends the harvest of a defeated rally. Each of its armies loses these goods, and keeps the rest.
void EndHarvestOfDefeatedRally(Call& call, WorldShared::EntityData leader, const std::vector<RedeemerObject>& loss);
// Adds an outpost's rewards for the number of defenders beaten so far to the player's log, each of them only once.
void LogProgressRewards(Call& call, const WorldShared::EntityData& outpost, std::int64_t uid, bool isWon);
void LogRally(Call& call, const WorldShared::EntityData& group, const WorldShared::EntityData& enemy, std::int64_t uid,
              const std::string& eid, bool isWon, const std::vector<RedeemerObject>& rewards,
              const std::vector<RedeemerObject>& lost);

}  // namespace standins
