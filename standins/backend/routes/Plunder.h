#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "standins/backend/World.h"

namespace standins {

// What a siege costs and pays.

// For each of the winners, by what he can carry.
std::vector<std::vector<RedeemerObject>> Plunder(Call& call, const WorldShared::EntityData& loser,
                                                 const std::vector<World::Entity>& winners);
// A rally that is driven off its harvest keeps what was not taken from it, each the same.
void DriveOff(Call& call, WorldShared::EntityData leader, const std::vector<RedeemerObject>& taken);
// What an outpost pays for as many as were beaten there, once to each player.
void PayProgress(Call& call, const WorldShared::EntityData& outpost, std::int64_t uid, bool isWon);
void LogRally(Call& call, const WorldShared::EntityData& group, const WorldShared::EntityData& enemy, std::int64_t uid,
              const std::string& eid, bool isWon, const std::vector<RedeemerObject>& rewards,
              const std::vector<RedeemerObject>& lost);

}  // namespace standins
