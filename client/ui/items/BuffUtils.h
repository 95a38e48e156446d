#pragma once

#include <cstdint>
#include <string_view>

// The bonuses that the player has now.
struct BuffUtils {
  // What they add to a value; 0 without any.
  static std::int32_t GetBuffAmount(std::string_view /*buffId*/, std::int32_t /*value*/) { return 0; }
};
