#pragma once

#include <cstdint>
#include <span>

// How health and damage grow with the level. Windows show these values, and battles on all machines must agree on them,
// so both get them here. They are calculated by repeated multiplication, whose results are the same everywhere.
struct LevelGrowth {
  // Levels start at 0 here. `mapping` (CombatConfigManager's LevelMapping) makes some levels count as others.
  static float RawValue(float baseValue, std::int32_t level, float factor, std::span<const int> mapping);
  static std::int32_t Health(float baseValue, std::int32_t level, float factor, std::span<const int> mapping);
  static float Damage(float baseValue, std::int32_t level, float factor, std::span<const int> mapping);  // in quarters
};
