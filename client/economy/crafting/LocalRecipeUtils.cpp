/*
 * Resolves ids to rows of the rules data and decides what the local player may make or see. Item
 * and craft lookups try one table and fall back to another, so one id can stand for an item, a
 * unit or a recipe. The struct holds no state: results come from the shared rules, the home base
 * and the player's facts at the time of the call.
 */
#include "client/economy/crafting/LocalRecipeUtils.h"

#include "client/core/runtime/Time.h"
#include "client/region/data/BaseData.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CraftRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/UnitRows.h"
#include "client/rules/economy/CraftQueue.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

const Item* LocalRecipeUtils::GetItem(std::string_view id) {
  const RulesFacade& rules = RulesFacade::Instance();
  if (const Item* item = rules.GetItemConfig(id)) return item;
  // An alternative recipe may have an id that no item has. Its result then leads to the item.
  const CraftRecipe* recipe = rules.GetCraftRecipeConfig(id);
  return recipe ? rules.GetItemConfig(recipe->result.data) : nullptr;
}

const UnitConfig* LocalRecipeUtils::GetUnit(std::string_view id) { return RulesFacade::Instance().GetUnitConfig(id); }

const BaseItem* LocalRecipeUtils::GetCraft(std::string_view id) {
  if (const UnitConfig* unit = GetUnit(id)) return unit;
  return GetItem(id);
}

bool LocalRecipeUtils::IsItem(std::string_view id) { return LocalItemUtils::IsValidItemId(id); }

bool LocalRecipeUtils::IsUnlocked(std::string_view recipeId, std::string_view entityId) {
  const auto building = LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(entityId);
  const BuildingConfig* config = building ? building->Config() : nullptr;
  // An unknown entity id or a building without a config counts as locked.
  if (!config) {
    engine::log::Info("NO SUCH BUILDING!");
    return false;
  }
  const bool isUnlocked =
      CraftQueue::IsUnlocked(recipeId, {.building = *config, .player = LocalPlayer(), .now = Hux::Time::NowMS()});
  const CraftRecipe* recipe = RulesFacade::Instance().GetCraftRecipeConfig(recipeId);
  // These checks just explain the answer in the log. The returned value comes from
  // CraftQueue::IsUnlocked alone, whichever branch is taken.
  if (!engine::Contains(config->Craftables(), recipeId)) {
    engine::log::Info("NOT IN CRAFTABLES!");
  } else if (!recipe) {
    engine::log::Info("NO RECIPE!");
  } else if (!recipe->requiredBuffId.empty()) {
    engine::log::Info("RECIPE BUFF REQUIRED {} {}", recipeId, recipe->requiredBuffId);
    engine::log::Info("{}", isUnlocked ? "HAS BUFF!" : "NO BUFF!");
  }
  return isUnlocked;
}

bool LocalRecipeUtils::ShouldDisplayItemForFaction(std::string_view id) {
  const std::string& faction = LocalPlayerUtils::Faction();
  // A unit must match the faction exactly, while an item may also be marked for all factions.
  if (const UnitConfig* unit = GetUnit(id)) return unit->faction == faction;
  const Item* item = GetItem(id);
  return item && (item->faction == LocalItemUtils::FACTION_ALL || item->faction == faction);
}
