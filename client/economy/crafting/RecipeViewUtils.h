#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/Math.h"

// What views of recipes show.
struct RecipeViewUtils {
  struct Tooltip {
    std::int32_t count = 0;  // that the player has
    std::string texturePath, flavorName;
  };
  static std::string GetItemSpritePath(std::string_view id);  // empty for what nobody knows
  static Tooltip GetTooltipInfo(std::string_view id);         // of a good, or else of what fights by that name
  // "255|128|0", with a fourth number from 0 to 1 for how solid it is. Anything else is white.
  static engine::Color GetColorFromConfigString(std::string_view text);
};
