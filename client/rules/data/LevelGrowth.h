#pragma once

#include <cstdint>
#include <span>

// How health and damage grow with the level, both for battles and for the windows that show these values. Battles on
// all machines must agree on them, so they are calculated by repeated multiplication, whose results are the same
// everywhere.
struct LevelGrowth {
  // `level` counts from 0. `mapping` (CombatConfigManager's LevelMapping) holds, for each of the first levels, the one
  // to use instead, counted from 1.
  static float RawValue(float baseValue, std::int32_t level, float factor, std::span<const int> mapping);
  static std::int32_t Health(float baseValue, std::int32_t level, float factor, std::span<const int> mapping);
  // Rounds down to a multiple of 0.25.
  static float Damage(float baseValue, std::int32_t level, float factor, std::span<const int> mapping);
};
