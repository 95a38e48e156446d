#pragma once

#include "client/rules/world/ContinentContext.h"

struct ConsumableConfigData;

namespace WorldShared {

// Items for an army that harvests, each for one type of what there is. Those for rallies are told by their tags.
struct HarvestBoosts {
  static bool IsForSpeed(const ContinentContext& context, const EntityData& army, const ConsumableConfigData& item);
  static bool IsForSkill(const ContinentContext& context, const EntityData& army, const ConsumableConfigData& item);
};

}  // namespace WorldShared
