#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityData.h"

namespace WorldShared {

// The land around the homes that alliances have claimed.
struct AllianceHomeUtils {
  static bool IsValidPlayerAlliance(std::int64_t aid) { return aid != 0 && aid < 29'000'000'000; }
  static std::vector<std::shared_ptr<EntityData>> GetAllClaimedElderspires(const ContinentContext& context);
  static std::int64_t GetControllingAlliance(const ContinentContext& context, HexPos pos);  // 0: nobody's land
};

}  // namespace WorldShared
