#pragma once

#include <cstdint>
#include <vector>

#include "standins/backend/World.h"

namespace standins {

// What members of an alliance do together. A rally is an army whose record holds a group; it gathers at the base of its
// leader, and only he marches: the others stay there until he has arrived. Who defends a base, or another place, is in
// the group of that one.

void JoinRally(Call& call, WorldShared::EntityData army);          // which has come to do so
// The place where it stands. An army takes a site or post that nobody defends.
void Reinforce(Call& call, WorldShared::EntityData army);
bool CanReinforce(Call& call, WorldShared::EntityData place, const WorldShared::EntityData& army);
void LeaveGroup(Call& call, const WorldShared::EntityData& army);  // that it belongs to without leading it, if any
void PartWith(Call& call, std::int64_t uid);  // who leaves his alliance: neither defends the bases of the other
void ComeTogether(Call& call, WorldShared::EntityData& leader);    // where he has just arrived
void Disband(Call& call, const WorldShared::EntityData& leader);   // all go home
void LeaveRallies(Call& call);  // the player of the call, whose own are called off
std::vector<World::Entity> CompanionsOf(Call& call, const WorldShared::EntityData& leader);  // without himself
std::vector<std::int64_t> AlliesOf(Call& call, const WorldShared::EntityData& entity);  // its owner, and his alliance
engine::Json ActiveRallies(Call& call);  // that concern the alliance of the player

}  // namespace standins
