/*
 * Compares two configurations of a building and lists what an upgrade brings, as rows of icon,
 * title, old value and new value. GetUpgradeBenefits makes a temporary object that holds both
 * sides, and its steps append to one shared list, so their order is the order of the rows. A step
 * that does not apply to the building adds nothing. Changed numbers appear as the old value
 * followed by a signed difference, while new things such as recipes have no old value. GetBenefits
 * describes a single building by passing it as both sides.
 */
#include "client/region/windows/BuildingUpgradeBenefits.h"

#include <algorithm>
#include <cstdint>

#include "client/army/units/UnitStatsViewData.h"
#include "client/core/text/Culture.h"
#include "client/core/text/Localizer.h"
#include "client/economy/crafting/LocalRecipeUtils.h"
#include "client/economy/tradingpost/TradingPostUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CraftRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

using Hux::Localizer;

static constexpr const char* kNoPicture = "Bundles/UITextures/HARDCODED";

std::vector<BuildingUpgradeBenefits::BenefitData> BuildingUpgradeBenefits::GetUpgradeBenefits(
    const BuildingConfig& current, const BuildingConfig& target) {
  BuildingUpgradeBenefits benefits(current, target);
  benefits.AddCraftables();
  benefits.AddProtectedSC();
  benefits.AddBaseHealth();
  benefits.AddBaseDefenseLevelBenefitData();
  benefits.AddMaxCraftBenefitData();
  benefits.AddBuffs();
  benefits.AddHarvest();
  benefits.AddTurrets();
  benefits.AddTradingPostBenefits();
  // A member of a local object is not moved implicitly, so without std::move the whole list would
  // be copied.
  return std::move(benefits.rows_);
}

std::vector<BuildingUpgradeBenefits::BenefitData> BuildingUpgradeBenefits::GetBenefits(const BuildingConfig& current) {
  // The same object on both sides tells AddBaseDefenseLevelBenefitData, which compares the
  // addresses, to show a plain value instead of a change.
  BuildingUpgradeBenefits benefits(current, current);
  benefits.AddBaseDefenseLevelBenefitData();
  return std::move(benefits.rows_);
}

void BuildingUpgradeBenefits::Add(std::string_view icon, std::string title, std::string oldValue, std::string value) {
  rows_.push_back({std::string(icon), std::move(title), std::move(oldValue), std::move(value)});
}

// ---- Values

// Formats a change for display after the old value: " +5" or " -5".
static std::string ChangeText(std::string text) {
  // A format that always writes a plus turns -5 into "+-5", which becomes " -5" here. Text without
  // a sign, such as "5", becomes " +5".
  if (text.starts_with("+-")) text.erase(0, 1);
  return (text.starts_with('+') || text.starts_with('-') ? " " : " +") + text;
}
static std::string ChangeText(std::int64_t change) {
  return ChangeText(Localizer::Substitute("ID_GENERIC_APPLY", "number", change));
}

// ---- Benefits of any building

// Improved variants of a recipe are shown under the name of the base variant.
void BuildingUpgradeBenefits::AddCraftables() {
  const auto& old = from_.Craftables();
  const auto& recipes = to_.Craftables();
  for (std::size_t i = 0; i < recipes.size(); ++i) {
    // Recipes are compared slot by slot, and slots beyond the old list count as new. Going from
    // {a, b} to {a, c, d} gives rows for c and d.
    if (recipes[i].empty() || (i < old.size() && old[i] == recipes[i])) continue;
    const std::string_view base = LocalRecipeUtils::GetBaseVariant(recipes[i]);
    const DisplayableGood* good = RulesFacade::Instance().GetDisplayableGoodById(base.empty() ? recipes[i] : base, {});
    // It is an improvement only if the same slot already held a variant of this base. For the base
    // "bow", an old "bow_2" gives the title for an upgrade, and an old "axe" the one for a new
    // recipe.
    const bool isBetter = !base.empty() && i < old.size() && engine::ContainsText(old[i], base);
    Add(good->IconPath(LocalPlayerUtils::Faction()),
        Localizer::GetString(isBetter ? "ID_BUILDING_UPGRADE_UPGRADEDCRAFTABLE" : "ID_BUILDING_UPGRADE_NEWCRAFTABLE"),
        {}, good->FlavorName());
  }
}

void BuildingUpgradeBenefits::AddProtectedSC() {
  // The player's buffs are applied to both sides, so the row shows the amounts that really count
  // for this player. A row appears only if the protection grows.
  const std::int32_t before = BuffUtils::GetBuffedProtectedSC(from_.ProtectedSC);
  const std::int32_t after = BuffUtils::GetBuffedProtectedSC(to_.ProtectedSC);
  const Item* coins = RulesFacade::Instance().GetItemConfig("sc");
  if (before >= after || !coins) return;
  Add(coins->IconPath(LocalPlayerUtils::Faction()),
      Localizer::Substitute("ID_BUILDING_UPGRADE_SC_PROTECTION", "buildingName", coins->FlavorName()),
      Localizer::FormatInteger(before), Localizer::Substitute("ID_GENERIC_APPLY", "number", after - before));
}

void BuildingUpgradeBenefits::AddBaseHealth() {
  if (from_.BaseHealth == to_.BaseHealth) return;
  // Widened to 64 bits before subtracting, so that the difference cannot overflow.
  Add(from_.spriteName, Localizer::GetString("ID_BUILDING_UPGRADE_BASEHEALTH"),
      Localizer::FormatInteger(from_.BaseHealth), ChangeText(std::int64_t{to_.BaseHealth} - from_.BaseHealth));
}

void BuildingUpgradeBenefits::AddBaseDefenseLevelBenefitData() {
  const int multiplier = BalanceDataFacade::Instance().global_values().GateTurretLevelMultiplier;
  // With a multiplier of 1 the row would merely repeat the building's level. With a multiplier of
  // 5, going from level 3 to 4 shows 15 and " +5".
  if (from_.BaseHealth < 1 || multiplier == 1) return;
  const std::int64_t before = std::int64_t{from_.Level} * multiplier, after = std::int64_t{to_.Level} * multiplier;
  const std::string title = Localizer::GetString("ID_BUILDING_UPGRADE_BASE_DEFENSE_LEVEL");
  if (&from_ == &to_) return Add(kNoPicture, title, {}, Localizer::FormatLong(before));
  Add(kNoPicture, title, Localizer::FormatLong(before), ChangeText(after - before));
}

void BuildingUpgradeBenefits::AddMaxCraftBenefitData() {
  const auto &before = from_.MaxCraftCounts, &after = to_.MaxCraftCounts;
  // The item ids come from the old recipes, so the index must be valid in that list as well as in
  // both lists of counts. Entries that only the new level has get no row here.
  const std::size_t count = std::min({before.size(), after.size(), from_.Craftables().size()});
  for (std::size_t i = 0; i < count; ++i) {
    // An unchanged count and an unknown item both end up as null and are skipped.
    const Item* item = before[i] == after[i] ? nullptr : RulesFacade::Instance().GetItemConfig(from_.Craftables()[i]);
    if (!item) continue;
    Add(item->IconPath(LocalPlayerUtils::Faction()), Localizer::GetString("ID_BUILDING_UPGRADE_MAX_CRAFT_COUNTS"),
        Localizer::FormatInteger(before[i]), ChangeText(std::int64_t{after[i]} - before[i]));
  }
}

// Walks the buffs of the target and looks up each one by id in the current building. A buff that
// is missing there counts as 0, and one that only the current building has gives no row.
void BuildingUpgradeBenefits::AddBuffs() {
  const auto* buffs = Hux::Zentro::Hub::Find<Hux::Zentro::BuffsManager>();
  for (const RedeemerObject& buff : to_.Buffs) {
    const RedeemerObject* oldBuff = engine::Find(from_.Buffs, buff.data, &RedeemerObject::data);
    const auto before = engine::Saturate<std::int32_t>(oldBuff ? oldBuff->quantity : 0);
    const std::int64_t change = std::int64_t{engine::Saturate<std::int32_t>(buff.quantity)} - before;
    if (change == 0) continue;
    const std::string title = Localizer::GetString("ID_BUILDING_UPGRADE_" + engine::ToUpper(buff.data));
    const Hux::Zentro::Buff* details = buffs ? buffs->GetBuffDetails(buff.data) : nullptr;
    // The format of the numbers depends on the buff's details, so without them a fixed text takes
    // their place.
    if (!details) {
      Add(kNoPicture, title, "Buff not found", ChangeText("Buff not found"));
      continue;
    }
    const std::string icon =
        RulesFacade::Instance().GetDisplayableGoodById(buff.data, {})->IconPath(LocalPlayerUtils::Faction());
    // The type is checked before the id, so a percentage stays a percentage even if its id
    // contains "duration". Other ids with that word are shown as a time in seconds, and the rest
    // as plain numbers.
    if (details->valueType == Hux::Zentro::Buff::ValueType::Percent) {
      Add(icon, title, Localizer::Substitute("ID_GENERIC_PERCENT", "number", before),
          ChangeText(Localizer::Substitute("ID_GENERIC_PERCENT", "number", change)));
    } else if (engine::ContainsText(engine::ToLower(buff.data), "duration")) {
      Add(icon, title, TimeUtils::GameFormatSeconds(before),
          ChangeText(Localizer::Substitute("ID_GENERIC_APPLY", "number", TimeUtils::GameFormatSeconds(change))));
    } else {
      Add(icon, title, Localizer::FormatInteger(before), ChangeText(change));
    }
  }
}

// ---- Benefits of certain classes

void BuildingUpgradeBenefits::AddHarvest() {
  if (to_.BuildingClass != BuildingConfig::HARVESTER) return;
  const RulesFacade& rules = RulesFacade::Instance();
  const HarvesterConfig* before = rules.GetHarvesterConfig(from_.BuildingType, from_.Level);
  const HarvesterConfig* after = rules.GetHarvesterConfig(to_.BuildingType, to_.Level);
  const Item* item = after ? rules.GetItemConfig(after->Item) : nullptr;
  // `item` is null whenever `after` is, so this check covers all three pointers used below.
  if (!before || !item) return;  // a building that does not exist yet has no old values
  const std::string icon = item->IconPath(to_.Faction);
  const auto addBenefit = [&](const char* title, std::int32_t old, std::int32_t next) {
    Add(icon, Localizer::GetString(title), Localizer::FormatInteger(old), ChangeText(std::int64_t{next} - old));
  };
  // The time gets a row only if it changes, and a faster harvester shows a negative change: 60 to
  // 50 gives " -10". The capacity row is added either way.
  if (before->TimePerUnit != after->TimePerUnit) {
    addBenefit("ID_BUILDING_UPGRADE_TIME_PER_UNIT", before->TimePerUnit, after->TimePerUnit);
  }
  addBenefit("ID_BUILDING_UPGRADE_CAPACITY", before->BasketCapacity, after->BasketCapacity);
}

// Health and damage come from two different units. The id of the second is the turret's id with
// "_turret" added, as in "tl_gate_turret_turret".
void BuildingUpgradeBenefits::AddTurrets() {
  if (to_.BuildingClass != BuildingConfig::GATE) return;
  const std::string turret = PlayerFaction::IsTehlani(from_.Faction) ? "tl_gate_turret" : "kovant_gate_turret";
  AddTurret("ID_BUILDING_UPGRADE_TURRET_HEALTH", turret, &UnitStatsViewData::health);
  AddTurret("ID_BUILDING_UPGRADE_TURRET_DAMAGE", turret + "_turret", &UnitStatsViewData::damage);  // the turret's gun
}

// `value` selects the field of the stats to compare, so the same code serves health and damage. A
// gate of level 4 reads the stats at index 3.
void BuildingUpgradeBenefits::AddTurret(const char* title, const std::string& unitId, float UnitStatsViewData::*value) {
  const auto valueOf = [&](const BuildingConfig& gate) {
    // Turrets have the level of their gate, and stats count levels from 0.
    return CombatViewUtils::GetUnitStatsViewData(unitId, gate.Level - 1).*value;
  };
  const float before = valueOf(from_);
  const float after = valueOf(to_);
  if (before == after) return;
  const Hux::Culture& culture = Localizer::GetCultureInfo();
  Add(from_.spriteName, Localizer::GetString(title), culture.FormatNumber(before),
      ChangeText(culture.FormatNumber(after - before)));
}

// Adds a row for a new boat, or for one that reaches a new level.
void BuildingUpgradeBenefits::AddTradingPostBenefits() {
  const Rules& rules = *RulesFacade::Instance().rules;
  const auto* before = rules.TradingPostBuildingConfig.Find(from_.id);
  const auto* after = rules.TradingPostBuildingConfig.Find(to_.id);
  // Buildings that are not in the trading post table drop out here. The check for an empty list
  // also keeps `end() - 1` valid below.
  if (!before || !after || after->unlocks.empty()) return;
  const std::size_t old = before->unlocks.size();
  const std::size_t count = after->unlocks.size();
  // With equal counts, the boat is the first entry that differs: {a1, b1} to {a1, b2} picks b2.
  // With different counts, the last entry is taken as the new boat. Either way there is at most
  // one row.
  const auto boat =
      old == count ? std::ranges::mismatch(before->unlocks, after->unlocks).in2 : after->unlocks.end() - 1;
  // Identical lists leave `boat` at the end, which must not be dereferenced. The null that results
  // then ends the method without a row.
  const auto* unlock = boat == after->unlocks.end() ? nullptr : rules.TradingPostCaravansUnlocks.Find(*boat);
  const ClanConfig* clan = unlock ? rules.ClanConfig.Find(unlock->clan) : nullptr;
  if (!clan) return;
  const std::string name = Localizer::GetString("ID_" + unlock->clan);
  // A known boat shows the level it reaches. A new one shows how many entries were added, so 2 to
  // 3 gives " +1".
  if (old == count) {
    Add(clan->IconPath(), Localizer::Substitute("ID_BUILDING_UPGRADE_EXISTINGBOAT", "clanName", name), {},
        Localizer::Substitute("ID_LEVEL_DISP_BRIEF", "number", TradingPostUtils::GetBoatLevel(*boat)));
  } else {
    Add(clan->IconPath(), Localizer::Substitute("ID_BUILDING_UPGRADE_NEWBOAT", "clanName", name), {},
        ChangeText(static_cast<std::int64_t>(count) - static_cast<std::int64_t>(old)));
  }
}
