#pragma once

#include <cstdint>
#include <string_view>

#include "engine/core/Bytes.h"

namespace Hux {

// FNV-1 hashes, for stable ids of assets, files and the like. They are not secure.
struct Hash {
  static constexpr std::uint64_t HASH_PRIME_64 = 0x100000001b3;
  static constexpr std::uint64_t HASH_INIT_64 = 0xcbf29ce484222325;
  static constexpr std::uint32_t HASH_PRIME_32 = 0x01000193;
  static constexpr std::uint32_t HASH_INIT_32 = 0x811c9dc5;

  static std::int32_t FNV32(std::string_view data, std::uint32_t init = HASH_INIT_32) {
    return FNV32(engine::AsBytes(data), init);
  }
  static std::int32_t FNV32(engine::BytesView data, std::uint32_t init);
  static std::int32_t StringHash(std::string_view data) { return FNV32(data); }
  static std::int64_t FNV64(engine::BytesView data, std::uint64_t init);
};

}  // namespace Hux
