#pragma once

#include <cstdint>

// What screens say of battles and of those who fight.
struct CombatViewUtils {
  static float GetRawValueForLevel(float baseValue, std::int32_t level, float factor);
  static std::int32_t GetValueForLevel(float baseValue, std::int32_t level, float factor);
  static std::int32_t GetHealthForLevel(std::int32_t baseValue, std::int32_t level);
};
