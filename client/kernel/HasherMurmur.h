#pragma once

#include <cstdint>
#include <string_view>

namespace WylCommon {

// Hashes names. The results must never change, because the simulation computes the same hash and the server stores it.
// Runs over the string's UTF-16 code units; for plain ASCII it is MurmurHash3_x86_32.
struct HasherMurmur {
  static constexpr std::uint32_t INITSEED = 824800437;

  static std::uint32_t HashStr(std::string_view text) { return murmur(INITSEED, text); }
  static std::uint32_t murmur(std::uint32_t seed, std::string_view text);

  static constexpr std::uint32_t ROTL32(std::uint32_t value, int count) {
    return value << (count & 31) | value >> (-count & 31);
  }
  static constexpr std::uint32_t fmix(std::uint32_t value) {
    value = (value ^ value >> 16) * 0x85ebca6b;
    value = (value ^ value >> 13) * 0xc2b2ae35;
    return value ^ value >> 16;
  }
};

}  // namespace WylCommon
