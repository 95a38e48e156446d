#pragma once

#include <cstdint>
#include <string_view>

namespace WylCommon {

// FNV-1a over a string's UTF-16 code units.
struct HasherFowlerNollVo {
  static constexpr std::uint32_t FNV1_32_INIT = 0x811c9dc5;
  static constexpr std::uint32_t FNV1_32A_INIT = FNV1_32_INIT;

  static std::uint32_t HashStr(std::string_view text) { return fnv1a(text); }
  static std::uint32_t fnv1a(std::string_view text);
};

}  // namespace WylCommon
