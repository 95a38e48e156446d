#pragma once

#include <cstdint>
#include <vector>

// The player's level by experience, as screens show it. The backend's levels have sublevels between them.
struct LevelRewardsUtils {
  static std::int32_t GetPlayerLevel();
  static std::int64_t GetRelativePlayerXP();                                // since the start of the current level
  static std::int32_t GetNextLevelXPRequired();                             // from there to the next one
  static std::int32_t GetNextLevelXPThreshold();                            // in all
  static std::vector<float> GetSublevelPercentage(std::int32_t realLevel);  // positions of sublevels, from 0 to 1
  static std::int32_t GetRealLevelFromLevelIndex(std::int32_t levelIndex);  // 0 where there is none
};
