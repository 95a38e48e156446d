#pragma once

#include <cstdint>
#include <string_view>

// The bonuses that the player has now: those that the buildings of his home base give.
struct BuffUtils {
  // What those of an id add to a value; 0 without any.
  static std::int32_t GetBuffAmount(std::string_view buffId, std::int32_t value);
};
