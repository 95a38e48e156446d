#pragma once

#include "client/rules/world/ContinentContext.h"

struct ConsumableConfigData;

namespace WorldShared {

// Which items boost an army's current harvest, each for one type of harvestable. Whether an item is for rallies is up
// to its tags, which are not checked here.
struct HarvestBoosts {
  static bool IsForSpeed(const ContinentContext& context, const EntityData& army, const ConsumableConfigData& item);
  static bool IsForSkill(const ContinentContext& context, const EntityData& army, const ConsumableConfigData& item);
};

}  // namespace WorldShared
