#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "engine/core/Saturate.h"

// Math with 32-bit integers and doubles, for bars, counters and limits in the UI.
struct Mathd {
  static std::int32_t Abs(std::int32_t value) {  // INT32_MIN has no positive counterpart and stays
    return value < 0 ? static_cast<std::int32_t>(0 - static_cast<std::uint32_t>(value)) : value;
  }
  static std::int32_t Min(std::int32_t a, std::int32_t b) { return std::min(a, b); }
  static std::int32_t Max(std::int32_t a, std::int32_t b) { return std::max(a, b); }
  static double Round(double value) { return std::nearbyint(value); }  // halves are rounded to the even neighbor
  static std::int32_t FloorToInt(double value) { return engine::Saturate<std::int32_t>(std::floor(value)); }
  static std::int32_t Clamp(std::int32_t value, std::int32_t min, std::int32_t max) {
    return value < min ? min : value > max ? max : value;
  }
};
