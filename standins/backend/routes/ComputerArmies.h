#pragma once

#include <cstdint>
#include <string>

#include "standins/backend/World.h"

namespace standins {

// Armies of the computer players: they join rallies, reinforce players and attack them, by the same requests as
// players.

// Has two computer players of the leader's alliance join the rally, later if allies who are online need the places.
void ScheduleRallyJoins(Call& call, const WorldShared::EntityData& leader);
// Has a computer player of the target's alliance send an army to defend it. The army goes home after an hour, or later
// if there still is an attack.
void ScheduleReinforcement(Call& call, const WorldShared::EntityData& target);

// Sends a computer player of that alliance to a site or post, to take it or to help defend it.
void SendMemberToSite(Call& call, std::int64_t aid, const WorldShared::EntityData& site);

// Sends one army to attack a base. It arrives after `secondsUntilArrival`, whatever the distance. Returns why this is
// impossible; empty on success.
std::string RaidBase(Call& call, std::int64_t uid, const WorldShared::EntityData& base, double secondsUntilArrival);

// Sends an army of this computer player to the leader's rally immediately. Returns why that is impossible; empty on
// success.
std::string JoinRallyAs(Call& call, std::int64_t uid, std::int64_t leader);
// Sends an army of this computer player to defend the owner's base. Returns why that is impossible; empty on success.
std::string ReinforceBaseAs(Call& call, std::int64_t uid, std::int64_t owner);
// Starts a rally of this computer player against the owner's base. Returns why that is impossible; empty on success.
std::string StartRallyAgainst(Call& call, std::int64_t uid, std::int64_t owner);
// Starts a rally of this computer player, alternately against the nearest outpost and to the nearest object that only
// rallies can harvest. Returns why that is impossible; empty on success.
std::string StartAnyRally(Call& call, std::int64_t uid);

}  // namespace standins
