#pragma once

#include <cstdint>
#include <string_view>

// Checks whether data have the expected version, and logs it if they don't.
struct OskelUtils {
  static bool CheckOskel(std::string_view description, std::uint32_t actual, std::uint32_t expected);
  static bool CheckOskel(std::string_view description, std::int32_t actual, std::int32_t expected) {
    return CheckOskel(description, static_cast<std::uint32_t>(actual), static_cast<std::uint32_t>(expected));
  }
};
