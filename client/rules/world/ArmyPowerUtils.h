#pragma once

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityData.h"

namespace WorldShared {

// How strong armies and bases are.
struct ArmyPowerUtils {
  static std::int32_t GetArmyPower(const ContinentContext& context, EntityData& entity, EntityFaction opponent);
};

}  // namespace WorldShared
