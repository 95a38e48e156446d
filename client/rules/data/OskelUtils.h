#pragma once

#include <cstdint>
#include <string_view>

// Returns whether data has the expected version, and logs a mismatch.
struct OskelUtils {
  static bool CheckOskel(std::string_view description, std::uint32_t actual, std::uint32_t expected);
  static bool CheckOskel(std::string_view description, std::int32_t actual, std::int32_t expected) {
    return CheckOskel(description, static_cast<std::uint32_t>(actual), static_cast<std::uint32_t>(expected));
  }
};
