#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "standins/backend/World.h"

struct SSConfig;

namespace standins {

// Sacred sites and the posts around them. When a closed site opens, alliances fight for it. The one that holds it when
// time is up owns it for a while; a battle that is still running is finished first. An army takes any place without
// defenders. Posts that have been built make the site of their alliance stronger, and those of others weaker.

void StartSiteTimers(Call& call);  // starts their timers when the first player comes
// Gives a site or post to an alliance, or with 0 to nobody. Its defenders are already there, or the caller adds them
// next.
void SetSiteOwner(Call& call, const World::Entity& site, std::int64_t aid);
std::vector<const SSConfig*> SitesOwnedBy(Call& call, std::int64_t aid);  // those that the alliance owns at the moment
std::int64_t CountExtraStoreItems(Call& call, std::int64_t aid);  // extra shelves that its members have in the store
std::int32_t StrengthenDefendedPost(Call& call,
                                    std::string_view eid);  // strengthens a post after a defense; returns the points
double DefenseFactorOf(const World& world,
                       const WorldShared::EntityData& entity);  // factor for its defenders; usually 1

// Actions of computer players while a site is open. Each call sends one member of the alliance.
void SendMemberToAnyPost(Call& call, std::int64_t aid);
void SendMemberToNearestSite(Call& call, std::int64_t aid);
void OccupyNearestSite(Call& call,
                       std::int64_t aid);  // takes the nearest site if it is free, and adds defenders immediately

}  // namespace standins
