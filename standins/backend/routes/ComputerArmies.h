#pragma once

#include <cstdint>
#include <string>

#include "standins/backend/World.h"

namespace standins {

// Armies of the computer players: they join rallies, reinforce players and attack them, by the same requests as
// players.

// Has two computer players of the leader's alliance join the rally.
void ScheduleRallyJoins(Call& call, const WorldShared::EntityData& leader);
// Has a computer player of the target's alliance send an army to defend it.
void ScheduleReinforcement(Call& call, const WorldShared::EntityData& target);

// Sends a computer player of that alliance to a site or post, to take it or to help defend it.
void SendMemberToSite(Call& call, std::int64_t aid, const WorldShared::EntityData& site);

// Sends one army to attack a base. It arrives after that many seconds, whatever the distance. Returns why this is
// impossible; empty on success.
std::string RaidBase(Call& call, std::int64_t uid, const WorldShared::EntityData& base, double secondsUntilArrival);

// For tests and scripts: these send the army immediately. They return why that is impossible; empty on success.
std::string JoinRallyAs(Call& call, std::int64_t uid, std::int64_t leader);
std::string ReinforceBaseAs(Call& call, std::int64_t uid, std::int64_t owner);
std::string StartRallyAgainst(Call& call, std::int64_t uid, std::int64_t owner);
std::string StartAnyRally(Call& call, std::int64_t uid);

}  // namespace standins
