/*
 * Each step multiplies the hash by the prime, wrapping around on overflow, and then xors in one
 * byte; empty data returns `init`.
 */
#include "client/core/data/Hash.h"

namespace Hux {

std::int32_t Hash::FNV32(engine::BytesView data, std::uint32_t init) {
  for (const std::uint8_t byte : data) init = init * HASH_PRIME_32 ^ byte;
  return static_cast<std::int32_t>(init);
}

std::int64_t Hash::FNV64(engine::BytesView data, std::uint64_t init) {
  for (const std::uint8_t byte : data) init = init * HASH_PRIME_64 ^ byte;
  return static_cast<std::int64_t>(init);
}

}  // namespace Hux
