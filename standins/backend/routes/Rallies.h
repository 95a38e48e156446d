#pragma once

#include <cstdint>
#include <vector>

#include "standins/backend/World.h"

namespace standins {

// Rallies of alliances. A rally is an army whose record has a group. It gathers at its leader's base, and only the
// leader marches: on the map, the other armies stay behind until the leader has arrived. Armies that defend a base, a
// site or a post are in the group of that place.

void JoinRally(Call& call, WorldShared::EntityData army);  // once the army has arrived at the leader's base
// Adds the army to the defenders of the place where it is. The army takes over a site or post that nobody defends.
void Reinforce(Call& call, WorldShared::EntityData army);
bool CanReinforce(Call& call, WorldShared::EntityData target, const WorldShared::EntityData& army);
void LeaveGroup(Call& call, const WorldShared::EntityData& army);  // does nothing if the army leads it, or has none
void PartWith(Call& call, std::int64_t uid);  // before leaving an alliance: defenders of each other's bases go home
void ComeTogether(Call& call, WorldShared::EntityData& leader);  // moves the others to the leader, who has just arrived
void Disband(Call& call, const WorldShared::EntityData& leader);  // sends all armies home
void LeaveRallies(Call& call);  // for the call's player; cancels the rallies that they lead
std::vector<World::Entity> CompanionsOf(Call& call, const WorldShared::EntityData& leader);  // without the leader
std::vector<std::int64_t> AlliesOf(Call& call, const WorldShared::EntityData& entity);  // the owner and their alliance
engine::Json ActiveRallies(Call& call);  // rallies by the player's alliance, or against it

}  // namespace standins
