/*
 * Builds menu entries through chained setters and takes their icon and title from the rules. The
 * lookup gives null for an unknown id, and both getters at the end read through that pointer,
 * except GetTitle when a title override is set.
 */
#include "client/ui/hud/radial/MenuItemData.h"

#include "client/rules/data/RulesFacade.h"
#include "client/ui/kit/PlayerFaction.h"
#include "engine/core/Log.h"

static const RadialMenuData* FindRadialData(std::string_view configId) {
  return RulesFacade::Instance().rules->RadialMenu.Find(configId);
}

// `id` copies the member `actionName`, which must therefore stay declared before it.
MenuItemData::MenuItemData(std::string action) : actionName(std::move(action)), id(actionName) {
  radialData = FindRadialData(actionName);
}

MenuItemData& MenuItemData::SetEntityId(std::string entityId) {
  targetId = std::move(entityId);
  return *this;
}

MenuItemData& MenuItemData::SetId(std::string newId) {
  id = std::move(newId);
  return *this;
}

MenuItemData& MenuItemData::SetRadialData(std::string_view configId) {
  // A failed lookup keeps the previous icon and title, whereas in the constructor it leaves null.
  if (const RadialMenuData* found = FindRadialData(configId)) return SetRadialData(found);
  engine::log::Error("Couldn't find radial data with configId={}", configId);
  return *this;
}

MenuItemData& MenuItemData::SetRadialData(const RadialMenuData* data) {
  radialData = data;
  return *this;
}

MenuItemData& MenuItemData::Disable(DisableType reason) {
  enabled = false;
  disableType = reason;
  return *this;
}

const std::string& MenuItemData::GetSpriteName(std::string_view faction) const {
  return PlayerFaction::IsKovant(faction) ? radialData->kovantspriteName : radialData->spriteName;
}

const std::string& MenuItemData::GetTitle() const { return titleOverride.empty() ? radialData->title : titleOverride; }
