#pragma once

#include <cstdint>
#include <string_view>

namespace WorldShared {

// Battles pay less or more depending on how far the powers of the two armies are apart.
struct CombatRewardUtils {
  static float GetMultiplier(std::string_view combatLootId, std::int32_t myPower, std::int32_t enemyPower);
  static float GetLowestCombatRewardMultiplier(std::int32_t myPower, std::int32_t enemyPower);
};

}  // namespace WorldShared
