#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Enum.h"

namespace Hux {

struct StringUtil {
  static constexpr std::string_view valid = "abcdefghijklmnopqrstuvwxyz0123456789/_";

  // Converts to lower case and removes characters that are not in `validChars`: "Hello World!" becomes "helloworld".
  static std::string SafeKey(std::string_view src, std::string_view validChars = valid);
  // Returns all pieces between the separators, including empty ones. An empty string has none.
  static std::vector<std::string> Split(std::string_view text, char separator);
  static std::string Possesive(std::string_view value);  // boss', cat's

  // Returns the names of all members of an enumeration that share a bit with the value, separated by |. If there are
  // none, returns the name of the member with the value 0.
  template <class E>
  static std::string FormatBitMask(std::int32_t value) {
    return FormatBitMask(value, engine::EnumMembers<E>());
  }
  static std::string FormatBitMask(std::int32_t value, std::span<const engine::EnumMember> enumType);
};

}  // namespace Hux
