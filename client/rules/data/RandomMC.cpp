/*
 * Steps a linear congruential generator: each draw replaces the seed by its successor and derives
 * the number from it, so draws must happen in the same order on both sides.
 */
#include "client/rules/data/RandomMC.h"

#include <stdexcept>

namespace {

constexpr float kPerStep = 4.656613E-10f;  // 2^-31

}  // namespace

float RandomMC::Next() {
  seed = GetSeed(seed);
  return static_cast<float>(seed) * kPerStep;
}

std::int32_t RandomMC::Range(std::int32_t minValue, std::int32_t maxValue) {
  if (maxValue < minValue) throw std::out_of_range("the minimum is above the maximum");
  seed = GetSeed(seed);
  // Checked after the step so that equal bounds use up a draw too, and before the remainder, which
  // would divide by zero.
  if (minValue == maxValue) return maxValue;
  // Like the server, calculates in 32 bits, which wrap around if the bounds are far apart.
  const auto choices =
      static_cast<std::int32_t>(static_cast<std::uint32_t>(maxValue) - static_cast<std::uint32_t>(minValue));
  return static_cast<std::int32_t>(minValue + seed % choices);
}

float RandomMC::Range(float minValue, float maxValue) {
  if (minValue > maxValue) throw std::out_of_range("the minimum is above the maximum");
  return ((maxValue - minValue) - 1.0E-7f) * Next() + minValue;
}

std::int64_t RandomMC::GetSeed(std::int64_t value) {
  const auto next = static_cast<std::int64_t>(static_cast<std::uint64_t>(value) * multiplier + increment);
  // The mask clears the sign of a negative remainder. Seed 0 becomes 1013904223, from which
  // Range(0, 10) returns 3.
  return next % mod & mod;
}

std::int64_t RandomMC::GetSeed(std::int64_t value, std::int32_t cycleOffset) {
  for (std::int32_t step = 0; step <= cycleOffset; ++step) value = GetSeed(value);
  return value;
}
