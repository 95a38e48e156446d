#pragma once

#include <cstdint>
#include <vector>

// The player's level by experience, as shown on screens. The backend also numbers the sublevels between these levels.
struct LevelRewardsUtils {
  static std::int32_t GetPlayerLevel();
  static std::int64_t GetRelativePlayerXP();                                // XP since the start of the current level
  static std::int32_t GetNextLevelXPRequired();                             // XP from the current level to the next
  static std::int32_t GetNextLevelXPThreshold();                            // total XP at the next level
  static std::vector<float> GetSublevelPercentage(std::int32_t realLevel);  // positions of sublevels, from 0 to 1
  static std::int32_t GetRealLevelFromLevelIndex(std::int32_t levelIndex);  // 0 if there is no such level
};
