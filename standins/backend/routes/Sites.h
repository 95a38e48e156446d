#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "standins/backend/World.h"

namespace standins {

// Sacred sites and the posts around them. A site is closed, then alliances fight for it. Who holds it when time is up
// has won it for a while, but a battle is fought to its end first. Whoever comes to a place without defenders takes it;
// posts that have been built make the site of their alliance stronger, and those of others weaker.

void BeginSites(Call& call);  // their time runs from when the first player comes
// An alliance holds the site or post from now on, with 0 nobody. Those who defend it are there already, or come next.
void TakeSite(Call& call, const World::Entity& place, std::int64_t aid);
std::int64_t ShelvesWonBy(Call& call, std::int64_t aid);  // more than others its members have in the store
std::int32_t HonourDefense(Call& call, std::string_view place);  // a post that was held is worth so much more
double StrengthOf(const World& world, const WorldShared::EntityData& place);  // of who defends it; usually 1

// What the people do while a site is open. Each sends out one of the alliance.
void TakeAnyPost(Call& call, std::int64_t aid);
void GoToSite(Call& call, std::int64_t aid);
void GuardSite(Call& call, std::int64_t aid);  // the nearest one, if nobody holds it: some are there at once

}  // namespace standins
