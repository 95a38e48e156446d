/*
 * Checks whether an item contains the boost key for the harvest an army is doing now. The type
 * comes from HarvestUtils, and no harvest means no match.
 */
#include "client/rules/world/HarvestBoosts.h"

#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/world/HarvestUtils.h"
#include "engine/core/Text.h"

namespace WorldShared {

bool HarvestBoosts::IsForSpeed(const ContinentContext& context, const EntityData& army,
                               const ConsumableConfigData& item) {
  const std::string type = HarvestUtils::GetHarvestableTypeAtEntity(context, army);
  // For type "Wood" the key is "boost_harvest_wood_speed". An empty type must fail first, or a key
  // without a type would be looked up.
  return !type.empty() && item.Contains("boost_harvest_" + engine::ToLower(type) + "_speed");
}

bool HarvestBoosts::IsForSkill(const ContinentContext& context, const EntityData& army,
                               const ConsumableConfigData& item) {
  const std::string type = HarvestUtils::GetHarvestableTypeAtEntity(context, army);
  return !type.empty() &&
         item.Contains(CommanderStatID::GetEntityAttributeType(CommanderStatID::GetHarvestableSkillID(type)));
}

}  // namespace WorldShared
