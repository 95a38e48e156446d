#pragma once

#include <cstdint>

namespace Hux {

// Fixed-point numbers with `bits` fractional bits, 0 to 30. Conversion rounds toward zero, and numbers out of range
// wrap around.
struct Fixed {
  static std::int16_t ToFixed16(float value, int bits);
  static float FromFixed16(std::int16_t value, int bits) { return static_cast<float>(value) / Factor(bits); }
  static std::uint8_t ToFixed8(float value, int bits);  // has no sign: -1 comes back as 255
  static float FromFixed8(std::uint8_t value, int bits) { return static_cast<float>(value) / Factor(bits); }

 private:
  static float Factor(int bits) { return static_cast<float>(1 << bits); }
};

}  // namespace Hux
