#pragma once

#include <string_view>

struct Item;

// What buildings make.
struct LocalRecipeUtils {
  static const Item* GetItem(std::string_view id);  // or what the recipe of that id makes; null for neither
  // "tl_cord" for "tl_cord_2", which makes the same in another way; empty for the plain recipe.
  static std::string_view GetBaseVariant(std::string_view recipeId) {
    const bool isVariant = recipeId.size() > 1 && recipeId.back() >= '0' && recipeId.back() <= '9';
    return isVariant ? recipeId.substr(0, recipeId.size() - 2) : std::string_view();
  }
};
