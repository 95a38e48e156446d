#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/Math.h"

// Looks up pictures, names and colors for views of recipes.
struct RecipeViewUtils {
  struct Tooltip {
    std::int32_t count = 0;  // how many the player has
    std::string texturePath, flavorName;
  };
  static std::string GetItemSpritePath(std::string_view id);  // empty for unknown ids
  static Tooltip GetTooltipInfo(std::string_view id);  // describes a good, otherwise the combat unit with that id
  // Parses "255|128|0", optionally with an alpha from 0 to 1 as the fourth number. Anything else gives white.
  static engine::Color GetColorFromConfigString(std::string_view text);
};
