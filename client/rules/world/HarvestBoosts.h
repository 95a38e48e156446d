#pragma once

#include "client/rules/world/ContinentContext.h"

struct ConsumableConfigData;

namespace WorldShared {

// Which items boost an army's current harvest. An item fits one type of harvestable. Its tags, which may limit it to
// rallies, are not checked here.
struct HarvestBoosts {
  static bool IsForSpeed(const ContinentContext& context, const EntityData& army, const ConsumableConfigData& item);
  static bool IsForSkill(const ContinentContext& context, const EntityData& army, const ConsumableConfigData& item);
};

}  // namespace WorldShared
