#pragma once

#include <cstdint>
#include <vector>

#include "client/rules/world/ContinentFacade.h"

struct RedeemerObject;
struct WorldHarvestableConfig;

namespace WorldShared {

// Adds the marks that a player earns for harvesting `quantity` units, besides the goods. Objects that only rallies can
// harvest pay more, and the first island has its own rates. `buffMultiplier` is the effect of the player's buffs.
struct HarvestMarks {
  static void Add(const ContinentFacade& continent, const WorldHarvestableConfig& config, std::int32_t tier,
                  std::int32_t quantity, EntityFaction faction, float buffMultiplier,
                  std::vector<RedeemerObject>& redeems);
};

}  // namespace WorldShared
