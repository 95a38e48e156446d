#pragma once

#include <cstdint>
#include <string>

#include "standins/backend/World.h"

namespace standins {

// The armies that the people send out: with a player's rally, to help him, and against him. They do it as players do.

void HearOfRally(Call& call, const WorldShared::EntityData& leader);   // which gathers: two of his alliance join it
void HearOfAttack(Call& call, const WorldShared::EntityData& target);  // on its way: one of its alliance helps

// One of that alliance goes to a site or post, to take it or to defend it with others.
void SendToSite(Call& call, std::int64_t aid, const WorldShared::EntityData& place);

// He comes alone, and is there after so many seconds, however far it is. Why he cannot; empty when he does.
std::string Raid(Call& call, std::int64_t uid, const WorldShared::EntityData& base, double seconds);

// At once, for tests and scripts. Why it cannot be done; empty when it is.
std::string JoinRallyOf(Call& call, std::int64_t uid, std::int64_t leader);
std::string HelpBaseOf(Call& call, std::int64_t uid, std::int64_t owner);
std::string RallyAgainst(Call& call, std::int64_t uid, std::int64_t owner);
std::string RallySomewhere(Call& call, std::int64_t uid);

}  // namespace standins
