#pragma once

#include <string>

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityData.h"

// What the player reads before an army breaks off its work.
struct ArmyLeaveSoloISDP {
  static std::string GetLeaveEarlyString(const WorldShared::ContinentContext& context,
                                         const WorldShared::EntityData& army);
};
