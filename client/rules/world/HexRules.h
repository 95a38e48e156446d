#pragma once

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityData.h"

namespace WorldShared {

// What armies do on the hexes that they enter.
struct HexRules {
  // What a commander must be able to do there: "Attack", "Encamp", or what the faction calls the harvest. `toIgnore` is
  // the one who goes there, if it is there already.
  static std::string GetAction(const ContinentContext& context, HexPos targetPos, EntityFaction faction,
                               const EntityData* toIgnore = nullptr);
  static bool CanCommanderPerformAction(std::string_view commanderId, std::string_view action);
};

}  // namespace WorldShared
