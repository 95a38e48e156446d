/*
 * Turns figures about an army and its target into stat cards, each made of a title key, a
 * formatted value and flags for its look. Where there are overloads, one works from a commander of
 * the local player and compares buffed with unbuffed values, while the other works from an army's
 * entity. Unit level cards start from the filters and amounts that ArmySelectUtils collects, and
 * some of them open a popup explaining the bonus when clicked.
 */
#include "client/army/select/ArmySelectCards.h"

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/select/UnitIconView.h"
#include "client/army/units/UnitActions.h"
#include "client/army/units/UnitInfoPopup.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/HexUtils.h"
#include "client/rules/world/LootUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/PathUtils.h"
#include "engine/core/Find.h"

using ArmySelect::StatCard;
using Hux::Localizer;
using WorldShared::HarvestUtils;

StatCard ArmySelectCards::GetArmyPowerCardProps(const CommanderData& commander, const Deck& deck,
                                                const TargetInfo& target) {
  return {"ID_UI_ARMY_POWER", std::to_string(ArmySelectUtils::GetLocalArmyPower(commander, deck, target))};
}

StatCard ArmySelectCards::GetTravelDurationCardProps(HexPos start, HexPos end, float speed, bool isBuffed) {
  const float distance = WorldShared::HexUtils::GetStraightLineDistance(start, end, {});
  // The distance is a straight line between the two hexes, so a route with detours isn't reflected
  // in the time.
  const float seconds = WorldShared::MovementUtils::GetTravelTimeSeconds(speed, distance);
  // The cast drops the fraction: 90.7 seconds are shown as 90.
  return {"ID_UI_TRAVEL_TIME", TimeUtils::GameFormatSeconds(static_cast<std::int64_t>(seconds)), isBuffed};
}

std::optional<StatCard> ArmySelectCards::GetTravelDurationCardProps(const Context& context,
                                                                    const CommanderData& commander,
                                                                    const TargetInfo& target) {
  const auto home = context.GetHomeBaseEntity();
  if (!home) return {};
  HexPos startHex = home->pos.next;
  // If the commander already leads an army on the map, the trip starts there and not at the base.
  // The position is calculated for the current moment, since a marching army may be between hexes.
  // The base is still required, even if its position ends up unused.
  if (const auto army = ClientCommanderUtils::GetEntityWithCommander(context, commander)) {
    startHex = HexGrid::WorldToHex(PathUtils::CalcCurrentWorldPosition(context, *army));
  }
  const auto speed = ClientCommanderUtils::GetBuffedCommanderMoveSpeed(commander);
  // The card is marked whenever the two speeds differ, which includes a buff that slows the
  // commander down.
  return GetTravelDurationCardProps(startHex, target.pos, speed.BuffedValue, speed.BuffedValue != speed.UnBuffedValue);
}

StatCard ArmySelectCards::GetTravelDurationCardProps(const Context& context, WorldShared::EntityData& army,
                                                     const TargetInfo& target) {
  // The speed comes as a single figure with no unbuffed value to compare, so the card is never
  // marked as buffed.
  return GetTravelDurationCardProps(army.pos.next, target.pos, WorldShared::MovementUtils::GetSpeed(context, army),
                                    /*isBuffed=*/false);
}

// ---- Harvests and loot

static const std::string& HarvestType(const WorldHarvestableConfig& config) {
  return HarvestUtils::GetHarvestableType(config, LocalPlayerUtils::EntityFaction());
}

StatCard ArmySelectCards::GetHarvestDurationCardProps(const Context& context, const CommanderData* commander,
                                                      const TargetInfo& target, WorldShared::EntityData* rally) {
  // The config is dereferenced at once, so the target's object must have a config id that the
  // rules know as harvestable.
  const WorldHarvestableConfig& config = *WorldRulesFacade::Instance().GetWorldHarvestableConfig(target.obj->configId);
  CommanderStatValues<float> ownSpeed;
  if (commander) ownSpeed = ClientCommanderUtils::CalcHarvestSpeed(*target.obj, *commander);
  // In a rally, the commander's own speed is handed in to be counted with the speed of those
  // taking part. The mark on the card still depends on the commander's own buffs alone.
  const float speed =
      rally ? HarvestUtils::GetHarvestSpeed(context, *rally, config, ownSpeed.BuffedValue) : ownSpeed.BuffedValue;
  return {HarvestUtils::GetHarvestTypeTimeText(HarvestType(config)),
          TimeUtils::GameFormatMS(HarvestUtils::GetHarvestDurationMS(context, *target.obj, speed)),
          ownSpeed.BuffedValue != ownSpeed.UnBuffedValue};
}

StatCard ArmySelectCards::GetHarvestSkillCardProps(const Context& context, const CommanderData* commander,
                                                   const TargetInfo& target, WorldShared::EntityData* rally) {
  const WorldHarvestableConfig& config = *WorldRulesFacade::Instance().GetWorldHarvestableConfig(target.obj->configId);
  const std::string statId = CommanderStatID::GetHarvestableSkillID(HarvestType(config));
  // Without a commander this keeps its default values, which then stand for their share in the
  // rally.
  CommanderStatValues<float> ownStat;
  if (commander) {
    const auto tags = HarvestUtils::GetHarvestTags(commander->commanderId, LocalPlayerUtils::EntityFaction(), config);
    ownStat = ClientCommanderUtils::GetBuffedCommanderStat(*commander, statId, tags);
  }
  // The fraction is dropped before the rally is counted, so an own skill of 12.8 enters as 12. The
  // card shows a whole number even without a rally.
  auto skill = static_cast<std::int32_t>(ownStat.BuffedValue);
  if (rally) skill = HarvestUtils::GetHarvestSkill(context, *rally, config, skill);
  return {CommanderStatID::GetLocKey(statId),
          ClientCommanderUtils::GetStatDisplayString(statId, static_cast<float>(skill)),
          ownStat.BuffedValue != ownStat.UnBuffedValue};
}

StatCard ArmySelectCards::GetLootStealCardProps(const CommanderData& commander, const TargetInfo& target) {
  // The tags describe what is being attacked, so the same commander can show different values for
  // different targets.
  const auto tags =
      WorldShared::LootUtils::LootStealTags(target.entity.get(), target.obj.get(), LocalPlayerUtils::EntityFaction());
  const auto loot = ClientCommanderUtils::GetBuffedCommanderLootSteal(commander, tags);
  return {"ID_UI_LOOT_STEAL", ClientCommanderUtils::GetStatDisplayString(CommanderStatID::LootSteal, loot.BuffedValue),
          loot.BuffedValue != loot.UnBuffedValue};
}

StatCard ArmySelectCards::GetLootStealCardProps(const Context& context, WorldShared::EntityData& army,
                                                const TargetInfo& target) {
  using WorldShared::LootUtils;
  const auto tags = LootUtils::LootStealTags(target.entity.get(), target.obj.get(), LocalPlayerUtils::EntityFaction());
  // The value covers the army as a whole and has no unbuffed counterpart, so the flag for buffed
  // keeps its default.
  const auto loot = static_cast<float>(LootUtils::GetLootSteal(context, army, tags));
  return {"ID_UI_LOOT_STEAL", ClientCommanderUtils::GetStatDisplayString(CommanderStatID::LootSteal, loot)};
}

// ---- Levels of units

static StatCard LevelCard(const UnitConfig& unit, const ArmySelectCards::Deck& deck, bool isAllianceBuff,
                          std::int32_t amount) {
  // Units in the deck get a card marked as buffed, the others a card with the opposite flag, as
  // the bonus has no effect on the army without them. The same distinction picks the text of the
  // popup.
  const bool isInDeck = engine::Contains(deck, unit.id);
  return {unit.FlavorName(), Localizer::Substitute("ID_GENERIC_APPLY", "number", amount), isInDeck, !isInDeck,
          [&unit, isInDeck, isAllianceBuff, amount] {
            ArmySelectCards::ShowUnitLevelBuffModal(unit, isInDeck, isAllianceBuff, amount);
          }};
}

std::vector<StatCard> ArmySelectCards::GetGlobalUnitLevelCardProps(const Deck& deck) {
  const auto allBuffs = ArmySelectUtils::GetGlobalLevelBuffs();
  // Keeps the buffs whose filter id contains "FilterUnit".
  const auto unitBuffs = ArmySelectUtils::GetGlobalLevelBuffs("FilterUnit");
  std::vector<StatCard> cards;
  for (const UnitConfig* unit : RulesFacade::Instance().GetAllUnitConfigs()) {
    if (unit->faction != LocalPlayerUtils::Faction()) continue;
    const bool isInDeck = engine::Contains(deck, unit->id);
    const std::int32_t amount =
        ArmySelectUtils::GetUnitLevelBuffAmount(isInDeck ? allBuffs : unitBuffs, unit->id).amount;
    if (amount >= 1) cards.push_back(LevelCard(*unit, deck, /*isAllianceBuff=*/true, amount));
  }
  return cards;
}

std::vector<StatCard> ArmySelectCards::GetUnitLevelCardProps(const CommanderData& commander, const Deck& deck,
                                                             const TargetInfo& target) {
  std::vector<StatCard> cards;
  for (const auto& [filter, amount] : ArmySelectUtils::GetLevelBuffs(commander, target)) {
    // A filter naming a unit gets that unit's card with a popup. Any other filter gets a plain
    // card, whose title key ends in the filter's id, so each such filter needs a text of its own.
    if (const UnitConfig* unit = ArmySelectUtils::GetSpecificUnitFromFilter(filter)) {
      cards.push_back(LevelCard(*unit, deck, /*isAllianceBuff=*/false, amount));
    } else {
      cards.push_back({"ID_STAT_OBJECT_FILTER_" + std::string(filter),
                       Localizer::Substitute("ID_GENERIC_APPLY", "number", amount), /*isBuffed=*/true});
    }
  }
  return cards;
}

void ArmySelectCards::ShowUnitLevelBuffModal(const UnitConfig& unit, bool hasUnitInDeck, bool isAllianceBuff,
                                             std::int32_t buffAmount) {
  // The flags select one of four pairs of texts. A unit in the deck with an alliance buff gives
  // ID_UI_ACTIVE_ALLIANCE_UNIT_LEVEL_TALENT_, one outside it without gives
  // ID_UI_INACTIVE_UNIT_LEVEL_TALENT_; TITLE or DESCRIPTION is then appended.
  const std::string key = std::string("ID_UI_") + (hasUnitInDeck ? "ACTIVE" : "INACTIVE") +
                          (isAllianceBuff ? "_ALLIANCE" : "") + "_UNIT_LEVEL_TALENT_";
  UnitInfoProperties props;
  props.unitConfig = &unit;
  props.description = Localizer::Substitute(key + "DESCRIPTION")
                          .Param("unitName", unit.FlavorName())
                          .Param("amount", std::to_string(buffAmount))
                          .Build();
  props.buttonText = "ID_UI_OKAY";
  UnitInfoControllerView::Open(key + "TITLE", std::move(props));
}

void ArmySelectCards::ShowUnitInfoModal(const UnitConfig& unit, bool showTroopDetailsButton, std::int32_t unitLevel) {
  UnitInfoProperties props;
  props.unitConfig = &unit;
  props.description = unit.FlavorInfo();
  if (showTroopDetailsButton) props.buttonText = "ID_UI_TROOP_DETAILS";
  // Copies the id, so the handler doesn't depend on `unit` after this method returns. The action
  // is dispatched before the popup opens, so that its listeners can react first.
  props.onClick = [id = unit.id] {
    ReactiveViewLayer::Dispatcher::Dispatch(UnitInfoPopupOpening());
    UnitInfoPopup::Open(id);
  };
  props.level = unitLevel;
  UnitInfoControllerView::Open(unit.FlavorName(), std::move(props));
}
