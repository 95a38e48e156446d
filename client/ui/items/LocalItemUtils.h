#pragma once

#include <cstdint>
#include <string_view>

// The player's goods, by their ids alone.
struct LocalItemUtils {
  // Resources, items and units. Throws for anything else.
  static std::int32_t GetItemCount(std::string_view id);
};
