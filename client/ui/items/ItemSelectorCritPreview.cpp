/*
 * Lists the loot that a harvest can yield, each with a percentage. Configure() shows the army's
 * skill, empties the grid, then adds the common loot as certain and the bonus loot with a chance
 * that grows with the skill. AddLoot() turns each entry into a cost item in the grid.
 */
#include "client/ui/items/ItemSelectorCritPreview.h"

#include <algorithm>
#include <cmath>

#include "client/assets/BundleManager.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/kit/UIHelper.h"
#include "engine/core/Log.h"

REGISTER_CLASS(ItemSelectorCritPreview, engine::Component);

using WorldShared::HarvestUtils;

engine::SceneObject* ItemSelectorCritPreview::GetPrefab() {
  return BundleManager::Load("UI/StackablePopups/ItemSelectorCritPreview");
}

// The army must have harvestData, because its skill is read from there. Calling this again
// replaces the previous loot.
void ItemSelectorCritPreview::Configure(const WorldShared::ContinentContext& context,
                                        const WorldShared::EntityData& armyEntity,
                                        const WorldShared::ObjectData& harvestable) {
  // The fraction is dropped, so the chances below are based on the same whole number that the
  // label shows.
  const auto skill = static_cast<std::int32_t>(armyEntity.harvestData->skill);
  const std::string type = HarvestUtils::GetHarvestableType(&harvestable, armyEntity.faction);
  Title->SetText(CommanderStatID::GetLocKey(CommanderStatID::GetHarvestableSkillID(type)));
  Value->SetText(std::to_string(skill));

  UIHelper::DestroyChildren(&rewardGrid->Owner());
  const auto faction = LocalPlayerUtils::EntityFaction();
  if (const RedeemerObject* common = HarvestUtils::GetCommonLoot(harvestable, faction)) AddLoot(*common, 100);
  const auto& balance = BalanceDataFacade::Instance().Section(&BalanceData::world_harvesting);
  const auto bonuses = HarvestUtils::GetAvailableBonusLoot(context, harvestable, faction);
  const auto bonusTierCount = static_cast<std::size_t>(HarvestUtils::MaxHarvestTierForCommander(armyEntity) - 1);
  // The smallest of the three limits keeps the index valid in both lists. A maximum tier of 3
  // allows at most two bonus rows.
  const std::size_t rows = std::min({bonuses.size(), bonusTierCount, balance.skillReqs.size()});
  for (std::size_t i = 0; i < rows; ++i) {
    // A requirement below 1 counts as 1, which avoids a division by zero.
    const float chance = static_cast<float>(skill) / static_cast<float>(std::max(balance.skillReqs[i], 1));
    // A skill of 50 against 200 gives 25. Against 20,000 it would give 0 and is raised to 1, so a
    // listed bonus is never shown as impossible; a skill above the requirement stays at 100.
    AddLoot(bonuses[i], std::clamp(static_cast<int>(std::min(chance, 1.0f) * 100), 1, 100));
  }
  // The grid is laid out once, after all rows are in it.
  rewardGrid->Reposition();
}

void ItemSelectorCritPreview::AddLoot(const RedeemerObject& loot, int percent) {
  const DisplayableGood* good = RulesFacade::Instance().GetDisplayableGood(loot.type, loot.data, {});
  // A gacha returned for loot of another type is taken to mean that the good is unknown. Such loot
  // is logged and left out of the grid.
  const bool isUnknown = dynamic_cast<const DisplayableGacha*>(good) && loot.type != RedeemerUtil::GACHA_TYPE;
  if (isUnknown) return engine::log::Error("No displayable good type= {} data={}", loot.type, loot.data);
  CostButton::InitData data;
  data.displayableGood = good;
  data.number = percent;
  data.labelStyle = CostButton::LabelStyle::Percent;
  CostItemFactory::AddCostItem(rewardGrid->Owner(), std::move(data), /*useGoTo=*/true);
}
