#pragma once

#include <cstdint>
#include <string_view>

namespace WorldShared {

// Multipliers for the rewards of battles, which depend on the ratio of the two armies' powers.
struct CombatRewardUtils {
  static float GetMultiplier(std::string_view combatLootId, std::int32_t myPower, std::int32_t enemyPower);
  static float GetLowestCombatRewardMultiplier(std::int32_t myPower, std::int32_t enemyPower);
};

}  // namespace WorldShared
