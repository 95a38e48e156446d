/*
 * Turns an item id into what a recipe view shows for it, and a configured text into a color. The
 * lookups by id go through FindGood, which tells a real good from a placeholder, and the tooltip
 * falls back to a combat unit when there is no such good.
 */
#include "client/economy/crafting/RecipeViewUtils.h"

#include "client/core/data/StringUtil.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/GameData.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Text.h"

// Returns null for unknown ids, for which the rules return a placeholder.
static const DisplayableGood* FindGood(std::string_view id) {
  const DisplayableGood* good = RulesFacade::Instance().GetDisplayableGoodById(id, {});
  return good->GetId() == id ? good : nullptr;
}

std::string RecipeViewUtils::GetItemSpritePath(std::string_view id) {
  const DisplayableGood* good = FindGood(id);
  return good ? good->IconPath(LocalPlayerUtils::Faction()) : std::string();
}

RecipeViewUtils::Tooltip RecipeViewUtils::GetTooltipInfo(std::string_view id) {
  const DisplayableGood* good = FindGood(id);
  if (good) return {LocalPlayerUtils::GetCount(good), GetItemSpritePath(id), good->FlavorName()};
  const EntitySetupConfig* fighter = RulesFacade::Instance().rules->EntitySetupConfigs.Find(id);
  // If the id is not a unit either, the count still comes from the inventory, the picture stays
  // empty and the id itself serves as the name.
  return {LocalPlayerUtils::GetInventoryCount(id), fighter ? fighter->PortraitUrl : std::string(), std::string(id)};
}

engine::Color RecipeViewUtils::GetColorFromConfigString(std::string_view text) {
  std::vector<float> values;
  for (const std::string& part : Hux::StringUtil::Split(text, '|')) {
    if (const auto number = engine::TextToNumber(part)) values.push_back(static_cast<float>(*number));
  }
  if (values.size() != 3 && values.size() != 4) return {};
  // Alpha is not divided: "255|51|0|0.5" gives 1, 0.2, 0 and 0.5.
  return {values[0] / 255, values[1] / 255, values[2] / 255, values.size() == 4 ? values[3] : 1};
}
