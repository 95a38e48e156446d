#pragma once

#include <cstdint>
#include <vector>

#include "standins/backend/World.h"

namespace standins {

// Rallies of alliances. A rally is an army whose record has a group. It gathers at its leader's base, and only the
// leader marches: on the map, the other armies stay behind until the leader has arrived. Armies that defend a base, a
// site or a post are in the group of that place.

// Adds an army that has arrived at the leader's base to the rally. If it is too late, refunds the march and sends the
// army home.
void JoinRally(Call& call, WorldShared::EntityData army);
// Adds the army to the defenders of the place where it is. The army takes over a site or post that nobody defends.
void Reinforce(Call& call, WorldShared::EntityData army);
bool CanReinforce(Call& call, WorldShared::EntityData target, const WorldShared::EntityData& army);
// Ends a rally at a site or post without enemy defenders: its armies stay there as defenders. Armies that are defeated
// or find no room go home.
void Occupy(Call& call, WorldShared::EntityData leader);
void LeaveGroup(Call& call, const WorldShared::EntityData& army);  // does nothing if the army leads its group
// Call this before a player leaves an alliance, or a player's base leaves the map: allies who defend the base go home,
// and so do the player's armies that defend other places of the alliance or march to a site or post.
void RecallDefenders(Call& call, std::int64_t uid);
void MoveGroupToLeader(Call& call, WorldShared::EntityData& leader);   // call this when the leader has arrived
void DisbandRally(Call& call, const WorldShared::EntityData& leader);  // all of its armies go home
void LeaveRallies(Call& call);  // removes the player from all rallies, and cancels those that they lead
std::vector<World::Entity> OtherArmiesOf(Call& call, const WorldShared::EntityData& leader);  // without the leader
std::vector<std::int64_t> OwnerAndAllies(Call& call, const WorldShared::EntityData& entity);
engine::Json ActiveRallies(Call& call);  // rallies by the player's alliance, or against it

}  // namespace standins
