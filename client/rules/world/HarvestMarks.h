#pragma once

#include <cstdint>
#include <vector>

#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/ObjectData.h"

struct RedeemerObject;
struct WorldHarvestableConfig;

namespace WorldShared {

// What somebody earns by harvesting so much at a place, besides the goods: more where only rallies can. The first island
// has numbers of its own. The multiplier is what his buffs make of it.
struct HarvestMarks {
  static void Add(const ContinentFacade& continent, const WorldHarvestableConfig& config, std::int32_t tier,
                  std::int32_t quantity, EntityFaction faction, float buffMultiplier,
                  std::vector<RedeemerObject>& redeems);
};

}  // namespace WorldShared
