/*
 * Calculates growth by one multiplication per level, then rounds health up to a whole number and
 * damage down to quarters.
 */
#include "client/rules/data/LevelGrowth.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Saturate.h"

float LevelGrowth::RawValue(float baseValue, std::int32_t level, float factor, std::span<const int> mapping) {
  constexpr std::int32_t kMaxSteps = 10000;  // higher levels add nothing
  std::int32_t steps = std::max(level, 0);
  // Entries count from 1 but steps from 0: an entry of 1 means no growth, and an entry of 0 gives
  // -1 step, which divides once.
  if (steps < std::ssize(mapping)) steps = mapping[steps] - 1;
  steps = std::clamp(steps, -kMaxSteps, kMaxSteps);
  float growth = 1;
  for (; steps > 0; --steps) growth *= 1 + factor;
  for (; steps < 0; ++steps) growth /= 1 + factor;
  return baseValue * growth;
}

std::int32_t LevelGrowth::Health(float baseValue, std::int32_t level, float factor, std::span<const int> mapping) {
  return engine::Saturate<std::int32_t>(double{std::ceil(RawValue(baseValue, level, factor, mapping))});
}

// For example, a raw 10.3 becomes 41.2, then 41, and returns 10.25.
float LevelGrowth::Damage(float baseValue, std::int32_t level, float factor, std::span<const int> mapping) {
  return std::floor(RawValue(baseValue, level, factor, mapping) * 4) / 4;
}
