#pragma once

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/ObjectData.h"

namespace WorldShared {

// Who harvests what, and what comes of it.
struct HarvestUtils {
  static bool IsHarvesting(const ContinentContext&, const EntityData& entity) { return entity.harvestData.has_value(); }
  static bool CanHarvest(const ContinentContext& context, EntityData& entity, const ObjectData& object);
};

}  // namespace WorldShared
