#pragma once

#include <cstdint>
#include <span>

// How the numbers of those who fight grow with their level. Windows show them, and battles are decided by them on every
// machine, so both count here, by multiplications alone: their results are the same everywhere.
struct LevelGrowth {
  // Levels count from 0 here. `mapping` (CombatConfigManager's LevelMapping) lets some levels count as others.
  static float RawValue(float baseValue, std::int32_t level, float factor, std::span<const int> mapping);
  static std::int32_t Health(float baseValue, std::int32_t level, float factor, std::span<const int> mapping);
  static float Damage(float baseValue, std::int32_t level, float factor, std::span<const int> mapping);  // in quarters
};
