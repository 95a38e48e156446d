#pragma once

#include <cmath>
#include <concepts>
#include <limits>

namespace engine {

// Returns the integral part, or the nearest number that the type can hold; 0 for NaN. A plain cast of a number that
// does not fit is undefined behavior.
template <std::integral Whole>
constexpr Whole Saturate(double value) {
  using Limits = std::numeric_limits<Whole>;
  const double beyond = 2.0 * static_cast<double>(Limits::max() / 2 + 1);  // exact, unlike max() itself
  if (std::isnan(value)) return 0;
  if (value >= beyond) return Limits::max();
  if (value <= static_cast<double>(Limits::min())) return Limits::min();
  return static_cast<Whole>(value);
}

}  // namespace engine
