#pragma once

#include <cstdint>
#include <span>

// How health and damage grow with the level, both for battles and for the windows that show these values. Battles on
// all machines must agree on them, so they are calculated by repeated multiplication, whose results are the same
// everywhere.
struct LevelGrowth {
  // Levels start at 0 here. `mapping` (CombatConfigManager's LevelMapping) makes some levels count as others.
  static float RawValue(float baseValue, std::int32_t level, float factor, std::span<const int> mapping);
  static std::int32_t Health(float baseValue, std::int32_t level, float factor, std::span<const int> mapping);
  // Rounds down to quarters.
  static float Damage(float baseValue, std::int32_t level, float factor, std::span<const int> mapping);
};
