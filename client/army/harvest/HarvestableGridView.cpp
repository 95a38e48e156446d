/*
 * Works out the loot of a harvest and lays it out as a grid of item cards. There are two
 * calculations: one for what an entity has already collected, or what an attacker could steal of
 * it, and one for what a commander or group can expect from a harvestable. Both return a list with
 * the common loot first and the bonus items after it. Display hints travel in each line's context,
 * where ToCardData picks them up when the grid is built.
 */
#include "client/army/harvest/HarvestableGridView.h"

#include <algorithm>
#include <cmath>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/LootUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/items/ItemView.h"
#include "client/ui/view/GridViewComponent.h"
#include "client/world/data/ClientContinentContext.h"
#include "engine/core/Saturate.h"

using ReactiveViewLayer::ElementPtr;
using WorldShared::CombatUtils;
using WorldShared::HarvestUtils;
using Loot = HarvestableGridView::Loot;

namespace {

// Keys in a reward's context that control how it is displayed.
constexpr const char* kBuffed = "buffed";
// Text shown in place of the quantity.
constexpr const char* kDisplayString = "displayString";

const WorldHarvesting::Info& HarvestBalance() {
  return BalanceDataFacade::Instance().Section(&BalanceData::world_harvesting);
}

// Drops the fraction, so 7.9 becomes 7, and limits values that do not fit the integer type.
std::int64_t WholePart(double amount) { return engine::Saturate<std::int64_t>(std::trunc(amount)); }

// A display string takes precedence over the buffed mark, and the default style applies only if
// the line has neither.
CostButton::InitData ToCardData(const RedeemerObject& line, CostButton::LabelStyle defaultStyle) {
  if (line.context.Has(kDisplayString)) {
    CostButton::InitData data(line, CostButton::LabelStyle::Custom);
    data.customLabelOverride = line.context[kDisplayString].Text();
    return data;
  }
  return {line, line.context.Has(kBuffed) ? CostButton::LabelStyle::Reward_Buffed : defaultStyle};
}

}  // namespace

// ---- Cards

ElementPtr HarvestableGridView::Element(const Loot& loot, int maxItemsToCenter, CostButton::LabelStyle labelStyle) {
  // A short list hangs from the top centre, while a longer one starts at the top left. With a
  // limit of 4, four items are centred and five are not.
  const bool isCentered = std::ssize(loot) <= maxItemsToCenter;
  auto grid = ReactiveViewLayer::ViewContext::Element<ReactiveViewLayer::GridViewComponent>(
      "GridView",
      {.elementWidth = 90, .elementHeight = 100, .pivot = isCentered ? toolkit::Pivot::Top : toolkit::Pivot::TopLeft});
  for (const RedeemerObject& line : loot) {
    // The number of children so far serves as the name, which gives each card its own: "0", "1"
    // and so on.
    grid->Add(ItemView::Element(std::to_string(grid->Children.size()), ToCardData(line, labelStyle)));
  }
  return grid;
}

ElementPtr HarvestableGridView::Element(const Context& context, EntityData& entity, const ObjectData& harvestable,
                                        int maxItemsToCenter, const CommanderData* attacker) {
  return Element(GetLootList(context, entity, harvestable, attacker), maxItemsToCenter, CostButton::LabelStyle::Reward);
}

ElementPtr HarvestableGridView::ElementWithEntity(const Context& context, const ObjectData& harvestable,
                                                  bool includeCommonLoot, int maxItemsToCenter, EntityData* groupEntity,
                                                  const CommanderData* commander) {
  return Element(GetLootList(context, harvestable, includeCommonLoot, groupEntity, commander), maxItemsToCenter,
                 CostButton::LabelStyle::Reward);
}

// ---- Collected and stealable loot

namespace {

// Computes what the attacker would gain from a single enemy harvester, using the loot steal stat
// with the buffs that apply at the harvestable's position. The calculation also yields the
// victim's share, which is not used here.
Loot StealableLoot(const ClientContinentContext& context, const WorldShared::EntityData& target,
                   const WorldShared::ObjectData& harvestable, const CommanderData& attacker) {
  const auto faction = LocalPlayerUtils::EntityFaction();
  const auto tags = WorldShared::LootUtils::LootStealTags(context, harvestable.pos, faction);
  const float steal = ClientCommanderUtils::GetBuffedCommanderLootSteal(attacker, tags).BuffedValue;
  Loot victimLoot, thiefLoot;
  WorldShared::LootUtils::CalcStolenLootRedeemsForHarvest(
      context, target, faction, engine::Saturate<std::int32_t>(double{steal}), victimLoot, thiefLoot);
  return thiefLoot;
}

}  // namespace

Loot HarvestableGridView::GetLootList(const Context& context, EntityData& target, const ObjectData& harvestable,
                                      const CommanderData* attacker) {
  const bool isRobbed = attacker && CombatUtils::AreEnemies(target, LocalPlayerUtils::uid(), AllianceUtils::LocalAID());
  // Enemy groups are not handled here; they continue below with a fixed fraction from the balance
  // data.
  if (isRobbed && !target.groupData) return StealableLoot(context, target, harvestable, *attacker);
  Loot loot;
  if (!target.harvestData) return loot;

  const auto faction = LocalPlayerUtils::EntityFaction();
  // Collected amounts are counted per harvester, so a group multiplies them by its number of
  // participants.
  const auto harvesters = target.groupData ? static_cast<std::int64_t>(target.groupData->participants.size()) : 1;
  const double fraction =
      isRobbed ? BalanceDataFacade::Instance().Section(&BalanceData::lootSteal).maxHarvestLootStealPercent : 1;
  if (const RedeemerObject* common = HarvestUtils::GetCommonLoot(harvestable, faction)) {
    const std::int64_t commonCollected = HarvestUtils::GetQuantityCollected(context, target) * harvesters;
    // If 3 participants have collected 41 each and the fraction is 0.5, the line shows 61, the
    // whole part of 61.5.
    RedeemerObject& line =
        loot.emplace_back(common->WithQuantity(WholePart(fraction * static_cast<double>(commonCollected))));
    // The full amount for all harvesters, not reduced by the stolen fraction. With an initial
    // quantity of 100 and 3 participants it is 300.
    line.context.Set("denominator", target.harvestData->initialQuantity * harvesters);
  }
  const Loot bonus = HarvestUtils::GetAvailableBonusLoot(context, harvestable, faction);
  const auto bonusCollected = HarvestUtils::GetBonusLootCollected(context, target);
  // Bonus items start at tier 2, so a maximum tier of 3 reaches the first two.
  const auto reachableBonusCount = static_cast<std::size_t>(HarvestUtils::MaxHarvestTierForCommander(target) - 1);
  const std::size_t bonusCount = std::min({bonus.size(), bonusCollected.size(), reachableBonusCount});
  for (std::size_t i = 0; i < bonusCount; ++i) {
    // Empty entries are skipped rather than removed, because the index also selects the collected
    // amount.
    if (bonus[i].data.empty()) continue;
    const auto amount = static_cast<double>(bonusCollected[i] * harvesters);
    loot.push_back(bonus[i].WithQuantity(WholePart(fraction * amount)));
  }
  return loot;
}

// ---- Expected loot

namespace {

// A commander's stat without its fraction, and whether buffs changed it.
struct Ability {
  float value = 0;
  bool isBuffed = false;
};

// The values that decide the expected loot, taken from a commander or from a group. Level 0 stands
// for neither being given.
struct Harvester {
  std::int32_t level = 0;
  std::int32_t skill = 0;
  std::int32_t quantityBonus = 0;  // in percent
  bool isSkillBuffed = false, isBonusBuffed = false;
};

Ability AbilityOf(const CommanderData* commander, const std::string& stat, const WorldHarvestableConfig& config) {
  // No commander counts as ability 0 without a buff.
  if (!commander) return {};
  const auto tags = HarvestUtils::GetHarvestTags(commander->commanderId, LocalPlayerUtils::EntityFaction(), config);
  const auto values = ClientCommanderUtils::GetBuffedCommanderStat(*commander, stat, tags);
  // The buff is detected before the fraction is dropped, so 10.2 against 10 counts as buffed
  // although the value is 10.
  return {std::trunc(values.BuffedValue), values.BuffedValue != values.UnBuffedValue};
}

// Starts with the commander's own values. If there is a group, its level replaces the commander's,
// and skill and bonus are computed for the group with the commander's values passed along. The
// buffed flags still describe the commander alone.
Harvester HarvesterOf(const ClientContinentContext& context, const WorldHarvestableConfig& config,
                      WorldShared::EntityData* group, const CommanderData* commander) {
  const auto faction = LocalPlayerUtils::EntityFaction();
  const Ability skill = AbilityOf(
      commander, CommanderStatID::GetHarvestableSkillID(HarvestUtils::GetHarvestableType(config, faction)), config);
  const Ability bonus = AbilityOf(commander, std::string(CommanderStatID::QuantityBonus), config);
  Harvester harvester{.level = commander ? commander->level : 0,
                      .skill = static_cast<std::int32_t>(skill.value),
                      .quantityBonus = static_cast<std::int32_t>(bonus.value),
                      .isSkillBuffed = skill.isBuffed,
                      .isBonusBuffed = bonus.isBuffed};
  if (!group) return harvester;
  const auto valueIfJoined = [commander](const Ability& ability) {
    // An absent value keeps "no commander" distinct from a commander whose ability is 0.
    return commander ? std::optional(ability.value) : std::nullopt;
  };
  harvester.level = group->level;
  harvester.skill = HarvestUtils::GetHarvestSkill(context, *group, config, valueIfJoined(skill));
  harvester.quantityBonus = HarvestUtils::GetHarvestQuantityBonus(context, *group, config, valueIfJoined(bonus));
  return harvester;
}

}  // namespace

// Estimates the loot before it is harvested. Bonus items out of reach are still listed, but with a
// dash instead of an amount. A harvestable that the rules do not know gives an empty list.
Loot HarvestableGridView::GetLootList(const Context& context, const ObjectData& harvestable, bool includeCommonLoot,
                                      EntityData* groupEntity, const CommanderData* commander) {
  Loot loot;
  const auto* config = WorldRulesFacade::Instance().worldRules->WorldHarvestables.Find(harvestable.configId);
  if (!config) return loot;
  const auto faction = LocalPlayerUtils::EntityFaction();
  const Harvester harvester = HarvesterOf(context, *config, groupEntity, commander);
  const RedeemerObject* common = includeCommonLoot ? HarvestUtils::GetCommonLoot(harvestable, faction) : nullptr;
  if (common) {
    const std::int64_t amount = HarvestUtils::GetInitialQuantityIncludingBonus(harvestable, harvester.quantityBonus);
    RedeemerObject& line = loot.emplace_back(common->WithQuantity(amount));
    // Marked only if the bonus really raises the amount and a buff contributed to it.
    if (amount > harvestable.quantity && harvester.isBonusBuffed) line.context.Set(kBuffed, "true");
  }
  const Loot bonus = HarvestUtils::GetAvailableBonusLoot(context, harvestable, faction);
  const WorldHarvesting::Info& balance = HarvestBalance();
  // A temporary entity that carries just the level, since the tier lookup takes an entity.
  EntityData leader;
  leader.level = harvester.level;
  // At level 0 the tier is 1, so each bonus item shows a dash.
  const std::int32_t tier = harvester.level == 0 ? 1 : HarvestUtils::MaxHarvestTierForCommander(leader);
  // The index selects both a bonus item and its skill requirement, so the shorter list sets the
  // limit.
  const std::size_t bonusCount = std::min(bonus.size(), balance.skillReqs.size());
  for (std::size_t i = 0; i < bonusCount; ++i) {
    if (bonus[i].data.empty()) continue;
    RedeemerObject& line = loot.emplace_back(bonus[i]);
    // The item at index i needs tier i + 2. With tier 3, indexes 0 and 1 get an amount and index 2
    // gets a dash. The helper compares the unsigned index with the signed tier correctly.
    if (std::cmp_greater_equal(i + 1, tier)) {
      line.context.Set(kDisplayString, "-");
      continue;
    }
    // At least 1, to avoid dividing by zero when no skill is required.
    const auto neededSkill = static_cast<float>(std::max(balance.skillReqs[i], 1));
    const float chance = engine::Clamp01(static_cast<float>(harvester.skill) / neededSkill);
    // The amount scales with the harvestable's quantity. Skill 30 of a needed 40 gives 0.75, which
    // makes 37 of 50; skill 60 is capped at 1 and gives all 50.
    line.quantity = WholePart(double{chance} * harvestable.quantity);
    // An amount of 0 is not marked as buffed, even if the skill is.
    if (harvester.isSkillBuffed && line.quantity > 0) line.context.Set(kBuffed, "true");
  }
  return loot;
}
