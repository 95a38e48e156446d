#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "standins/backend/World.h"

struct SSConfig;

namespace standins {

// Sacred sites and the posts around them. When a closed site opens, alliances fight for it. The alliance that holds it
// when time is up owns it for a while; a battle that is still running is finished first. An army takes any site or post
// without defenders. Posts that have been built strengthen the site if its owner holds them, and weaken it if another
// alliance does.

void StartSiteTimers(Call& call);  // for all sites whose timer is not running yet
// Gives a site or post to an alliance; 0: to nobody. Leaves the defenders unchanged, so callers must add or remove
// them.
void SetSiteOwner(Call& call, const World::Entity& site, std::int64_t aid);
std::vector<const SSConfig*> SitesOwnedBy(Call& call, std::int64_t aid);  // without sites that are still contested
// Returns how many more items the alliance's members see in stores that grow with sites.
std::int64_t CountExtraStoreItems(Call& call, std::int64_t aid);
// Strengthens a post after a successful defense. Returns the points that it gets.
std::int32_t StrengthenDefendedPost(Call& call, std::string_view eid);
// Returns the factor by which a sacred site makes its defenders stronger or weaker; 1 for any other entity.
double DefenseFactorOf(const World& world, const WorldShared::EntityData& entity);

// Actions of computer players while a site is open. Each call sends one member of the alliance.
void SendMemberToAnyPost(Call& call, std::int64_t aid);
void SendMemberToNearestSite(Call& call, std::int64_t aid);
// Takes the nearest site if it is free, and adds defenders immediately.
void OccupyNearestSite(Call& call, std::int64_t aid);

}  // namespace standins
