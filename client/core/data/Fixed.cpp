/*
 * Scales by 2^bits, limits the result to 32 bits, then keeps the low 16 or 8: 1.5 with 8 bits
 * becomes 384.
 */
#include "client/core/data/Fixed.h"

#include "engine/core/Saturate.h"

namespace Hux {

std::int16_t Fixed::ToFixed16(float value, int bits) {
  return static_cast<std::int16_t>(engine::Saturate<std::int32_t>(value * Factor(bits)));
}

std::uint8_t Fixed::ToFixed8(float value, int bits) {
  return static_cast<std::uint8_t>(engine::Saturate<std::int32_t>(value * Factor(bits)));
}

}  // namespace Hux
