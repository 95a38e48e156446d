/*
 * Resolves an id to an item, first directly and then through the recipe that makes it, so an item
 * wins over a recipe of the same id.
 */
#include "client/economy/LocalRecipeUtils.h"

#include "client/rules/data/CraftRows.h"
#include "client/rules/data/RulesFacade.h"

const Item* LocalRecipeUtils::GetItem(std::string_view id) {
  const RulesFacade& rules = RulesFacade::Instance();
  if (const Item* item = rules.GetItemConfig(id)) return item;
  const CraftRecipe* recipe = rules.GetCraftRecipeConfig(id);
  return recipe ? rules.GetItemConfig(recipe->result.data) : nullptr;
}
