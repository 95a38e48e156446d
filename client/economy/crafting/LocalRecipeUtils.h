#pragma once

#include <string_view>

struct BaseItem;
struct Item;
struct UnitConfig;

// Looks up what buildings make, by the id of a recipe, item or unit. Unknown ids give null. Main thread.
struct LocalRecipeUtils {
  static const Item* GetItem(std::string_view id);  // finds an item by its id, or by the id of its recipe
  static const UnitConfig* GetUnit(std::string_view id);
  static const BaseItem* GetCraft(std::string_view id);  // finds a unit, otherwise an item
  static bool IsItem(std::string_view id);
  static bool IsUnlocked(std::string_view recipeId, std::string_view entityId);  // whether this building can make it
  static bool ShouldDisplayItemForFaction(std::string_view id);                  // whether the player's faction uses it
  // Returns "tl_cord" for "tl_cord_2", an alternative recipe for the same item, and "" for "tl_cord" itself.
  static std::string_view GetBaseVariant(std::string_view recipeId) {
    const bool isVariant = recipeId.size() > 1 && recipeId.back() >= '0' && recipeId.back() <= '9';
    return isVariant ? recipeId.substr(0, recipeId.size() - 2) : std::string_view();
  }
};
