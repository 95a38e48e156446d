#pragma once

#include <cstdint>

// Random numbers that match those of the world server: equal seeds give exactly equal numbers on both sides.
class RandomMC {
 public:
  static constexpr std::int32_t multiplier = 1664525;
  static constexpr std::int32_t increment = 1013904223;
  static constexpr std::int32_t mod = 2147483647;

  std::int64_t seed = 0;

  RandomMC() = default;
  explicit RandomMC(std::int64_t seed) : seed(seed & mod) {}

  float value() { return Next(); }
  float Next();  // from 0 to 1; 1 itself is rare, but possible
  // Returns a number from `minValue` to below `maxValue`, or `minValue` if both are equal. Always advances the seed by
  // one step. Throws if `maxValue` is below `minValue`.
  std::int32_t Range(std::int32_t minValue, std::int32_t maxValue);
  float Range(float minValue, float maxValue);

  static std::int64_t GetSeed(std::int64_t value);
  static std::int64_t GetSeed(std::int64_t value, std::int32_t cycleOffset);  // the seed after `cycleOffset` + 1 steps

  static void describe(auto& type) { Fields<&RandomMC::seed>(type); }
};
