#pragma once

#include <cstdint>

namespace Hux {

// Numbers as whole ones of which the lowest `bits` bits, 0 to 30, stand behind the point. The rest is cut off, and
// what does not fit wraps.
struct Fixed {
  static std::int16_t ToFixed16(float value, int bits);
  static float FromFixed16(std::int16_t value, int bits) { return static_cast<float>(value) / Factor(bits); }
  static std::uint8_t ToFixed8(float value, int bits);  // has no sign: -1 comes back as 255
  static float FromFixed8(std::uint8_t value, int bits) { return static_cast<float>(value) / Factor(bits); }

 private:
  static float Factor(int bits) { return static_cast<float>(1 << bits); }
};

}  // namespace Hux
