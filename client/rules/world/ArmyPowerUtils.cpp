/*
 * Computes, stores and looks up army power. A deck is ranked by troop power, each rank is weighted
 * by the balance data, and supporting buildings are added on top. Results are written to an entity
 * as attributes of one source, with the situation's tags in the attribute type. Reading goes the
 * other way: the tags of the current situation are matched against the stored types, and the
 * default value fills in when none fits.
 */
#include "client/rules/world/ArmyPowerUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/Factions.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/WSLogger.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

namespace WorldShared {
namespace {

using PowerCost = ArmyPowerUtils::PowerCost;

// Inserts the next troop of a deck by its power. Library sorts need a strict weak ordering, which CompareTroopPower is
// not, because powers that differ by less than 1 count as equal.
void InsertByPower(std::vector<PowerCost>& troops, const PowerCost& next) {
  // Puts `next` before the first troop it beats, or at the end if it beats none. Powers 10.0, 10.6
  // and 11.2 show the problem for a sort: neighbors count as equal, yet the first and last differ
  // by more than 1.
  const auto isBehind = [&](const PowerCost& troop) { return ArmyPowerUtils::CompareTroopPower(next, troop) < 0; };
  troops.insert(std::ranges::find_if(troops, isBehind), next);
}

}  // namespace

std::int32_t ArmyPowerUtils::CompareTroopPower(const PowerCost& a, const PowerCost& b) {
  // The fraction is dropped: 120 against 100 gives -20, so `a` comes first, while 100.4 against
  // 100 gives 0 and the index decides. With indexes 5 and 2 the result is then -3, and the later
  // troop leads.
  const auto difference = engine::Saturate<std::int32_t>(b.power - a.power);
  return difference != 0 ? difference : b.index - a.index;
}

float ArmyPowerUtils::calcPower(double LvMult, double level, double powerMultiplier) {
  // The level counts twice in the exponent. With `LvMult` 1.1, level 5 and multiplier 100, 1.1 to
  // the power of 10 is about 2.594, which gives 259.
  return static_cast<float>(std::floor(std::pow(LvMult, level * 2) * powerMultiplier));
}

std::int32_t ArmyPowerUtils::CalculateArmyPower(const Rules* rules, const std::vector<std::string>& troopConfigs,
                                                const std::vector<std::int32_t>& troopLevels,
                                                std::int32_t commanderTowerLevel, std::int32_t sentryTowerLevel,
                                                std::int32_t gateLevel) {
  const GlobalValues::Info& values = BalanceDataFacade::Instance().global_values();
  const auto powerOf = [&](std::int32_t level) {
    return calcPower(values.ArmyPower_LvMult, level, values.ArmyPower_PowerNumberMultiplier);
  };
  const auto configOf = [&](const std::string& troop) { return rules ? rules->EntityConfigs.Find(troop) : nullptr; };
  // These weights belong to ranks, not to deck positions, so they may be applied only after the
  // troops are ordered by power.
  const std::vector<float> multipliers = getAveragedMultipliers(troopLevels);

  float averageCost = 1;
  if (rules && !troopConfigs.empty()) {
    float total = 0;
    for (const std::string& troop : troopConfigs) {
      // A troop without a config adds nothing to the total but still counts in the division below.
      // If no cost is found, the average stays 1, which avoids dividing by zero.
      if (const EntityConfig* config = configOf(troop)) total += config->DeployCost;
    }
    averageCost = total > 0 ? total / static_cast<float>(troopConfigs.size()) : 1;
  }
  std::vector<PowerCost> troops;
  for (std::int32_t i = 0; i < std::ssize(troopLevels); ++i) {
    // `at` throws if there are fewer configs than levels; the unchecked access on the next line
    // relies on it.
    const EntityConfig* config = configOf(troopConfigs.at(i));
    const float power = troopModifier(troopConfigs[i]) * powerOf(troopLevels[i]);
    InsertByPower(troops, {i, power, config ? config->DeployCost : 1});
  }

  float sum = 0;
  for (std::size_t i = 0; i < troops.size(); ++i) {
    // Cost counts relative to the deck's average. Costs 3 and 5 average 4, so the troops weigh
    // 0.75 and 1.25.
    sum += troops[i].power * multipliers[i] * (troops[i].cost / averageCost) * values.ArmyPower_TroopTotalMult;
  }
  if (commanderTowerLevel > 0) sum += values.ArmyPower_PowerMultCommanderTower * powerOf(commanderTowerLevel);
  if (sentryTowerLevel > 0) sum += values.ArmyPower_PowerMultSentryTower * powerOf(sentryTowerLevel);
  // The gate's level is scaled before the power is computed, so the multiplier acts on the
  // exponent, not on the result.
  if (gateLevel > 0) sum += values.ArmyPower_PowerMultGate * powerOf(gateLevel * values.GateTurretLevelMultiplier);
  return engine::Saturate<std::int32_t>(std::nearbyint(sum));
}

std::int32_t ArmyPowerUtils::CalculateArmyPower(const Rules* rules, const WorldNPCConfig& npcConfig) {
  constexpr std::size_t kTroops = 8;
  if (npcConfig.loadouts.empty()) throw std::runtime_error(fmt::format("{} has no loadouts", npcConfig.id));
  std::vector<std::string> troops;
  std::vector<std::int32_t> levels;
  // Repeats the loadouts in order until there are eight troops: with three loadouts the indexes
  // are 0, 1, 2, 0, 1, 2, 0, 1.
  for (std::size_t i = 0; i < kTroops; ++i) {
    const auto& loadout = npcConfig.loadouts[i % npcConfig.loadouts.size()];
    troops.push_back(loadout.troop);
    levels.push_back(loadout.level);
  }
  // The commander's level stands for both towers. Gate level 0 leaves the gate out.
  return CalculateArmyPower(rules, troops, levels, npcConfig.commanderLv, npcConfig.commanderLv, 0);
}

void ArmyPowerUtils::GetTroops(std::string_view loadout, std::int32_t armySize, std::vector<std::string>& troopConfigs,
                               std::vector<std::int32_t>& troopLevels) {
  troopConfigs.clear();
  troopLevels.clear();
  std::string_view rest;
  for (std::int32_t i = 0; i < armySize; ++i) {
    // Starts the loadout again once it is used up. "archer|3,guard|2" with size 3 yields archer 3,
    // guard 2, archer 3.
    if (rest.empty()) rest = loadout;
    std::string_view entry = engine::TakeUntil(',', rest);
    const std::string_view troop = engine::TakeUntil('|', entry);
    const auto level = engine::TextToInteger(entry);
    if (!level) throw std::runtime_error(fmt::format("\"{}\" has no level for {}", loadout, troop));
    troopConfigs.emplace_back(troop);
    troopLevels.push_back(*level);
  }
}

std::vector<float> ArmyPowerUtils::getAveragedMultipliers(std::vector<std::int32_t> troopLevels) {
  const std::vector<float>& byStrength = BalanceDataFacade::Instance().global_values().ArmyPower_PowerMultStrongest;
  // Each rank needs its own weight, so a larger deck than the table is refused; surplus entries
  // are ignored.
  if (byStrength.size() < troopLevels.size()) {
    throw std::runtime_error(fmt::format("ArmyPower_PowerMultLookupStrongest too few entries ({}), numUnits={}",
                                         byStrength.size(), troopLevels.size()));
  }
  // Sorts the by-value copy, which leaves the caller's deck order alone.
  std::ranges::sort(troopLevels, [](auto a, auto b) { return CompareTroopLevel(a, b) < 0; });
  std::vector<float> multipliers(troopLevels.size());
  for (std::size_t first = 0, end = 0; first < troopLevels.size(); first = end) {
    float sum = 0;
    // Each round covers one run of equal levels and takes at least one troop, so the division is
    // never by zero. Levels 5, 7, 5 with weights 1.0, 0.8, 0.6 become 1.0, 0.7, 0.7.
    for (end = first; end < troopLevels.size() && troopLevels[end] == troopLevels[first]; ++end) sum += byStrength[end];
    std::fill(multipliers.begin() + first, multipliers.begin() + end, sum / static_cast<float>(end - first));
  }
  return multipliers;
}

float ArmyPowerUtils::troopModifier(std::string_view troop) {
  // The first modifier with a matching part wins, so the order in the balance data matters. A
  // troop that matches none keeps its power.
  for (const auto& modifier : BalanceDataFacade::Instance().global_values().ArmyPower_Modifiers) {
    const bool isMeant = std::ranges::any_of(
        modifier.EntitiesContaining, [&](const std::string& part) { return engine::ContainsText(troop, part); });
    if (isMeant) return modifier.Mod;
  }
  return 1;
}

void ArmyPowerUtils::WriteArmyPower(EntityData& entity, std::int32_t armyPower) {
  Table<std::int32_t> powers;
  powers.Add(std::string(DEFAULT_POWER_KEY), armyPower);
  WriteArmyPower(entity, powers);
}

void ArmyPowerUtils::WriteArmyPower(EntityData& entity, const Table<std::int32_t>& armyPowers) {
  // Clears the earlier values first, so that powers for tags absent from the new table do not
  // linger. An empty table therefore removes them all.
  EntityAttributeUtils::RemoveBySource(entity, ATTRIBUTE_SOURCE);
  for (const auto& [tags, power] : armyPowers) {
    EntityAttributeUtils::AddAttribute(entity, {std::string(ATTRIBUTE_KEY) + tags,
                                                static_cast<double>(power),
                                                0,
                                                StackType::Add,
                                                {},
                                                std::string(ATTRIBUTE_SOURCE)});
  }
}

std::int32_t ArmyPowerUtils::GetArmyPower(const ContinentContext& context, EntityData& entity, std::string_view tags) {
  if (Factions::IsTehlani(tags) || Factions::IsKovant(tags)) {
    WSLogger::GetLogger<ArmyPowerUtils>().Error("faction being passed as tags to GetArmyPower");
  }
  const auto split = [](std::string_view list) {
    std::vector<std::string_view> pieces;
    for (const std::string_view piece : engine::Split(list, ',')) {
      // Drops repeated tags. `matches` counts the wanted tags, so a repeated one would make the
      // count differ from the number of power tags and rule out a good fit.
      if (!engine::Contains(pieces, piece)) pieces.push_back(piece);
    }
    return pieces;
  };
  const std::vector<std::string_view> wantedTags = split(tags);
  const Table<double> powers = EntityAttributeUtils::GetBySource(context, entity, ATTRIBUTE_SOURCE);
  std::int64_t mostTags = 0;
  double matchingPower = 0;
  for (const auto& [type, power] : powers) {
    // The `min` keeps `substr` from throwing on a type shorter than the prefix.
    const auto powerTags = split(std::string_view(type).substr(std::min(ATTRIBUTE_KEY.size(), type.size())));
    const std::int64_t count = matches(powerTags, wantedTags);
    // Each tag of the power must be wanted, and more tags win. For "attacking,npc,rally", a power
    // for "attacking,npc" beats one for "attacking", and one for "attacking,player" is skipped. On
    // a tie the first stays.
    if (count <= mostTags || count != std::ssize(powerTags)) continue;
    mostTags = count;
    matchingPower = power;
  }
  // A fitting power of 0 counts as no fit and gives way to the default.
  if (matchingPower != 0) return engine::Saturate<std::int32_t>(matchingPower);
  const double* byDefault = powers.Find(DEFAULT_ATTRIBUTE_KEY);
  return byDefault ? engine::Saturate<std::int32_t>(*byDefault) : 0;
}

std::int32_t ArmyPowerUtils::GetArmyPower(const ContinentContext& context, EntityData& entity,
                                          std::optional<EntityFaction> opponentFaction) {
  return GetArmyPower(context, entity, GetTagsFromEntity(context, entity, opponentFaction));
}

std::int64_t ArmyPowerUtils::matches(const std::vector<std::string_view>& armyPowerTags,
                                     const std::vector<std::string_view>& tags) {
  const auto hasTag = [&](auto tag) { return engine::Contains(armyPowerTags, tag); };
  return std::ranges::count_if(tags, hasTag);
}

std::int32_t ArmyPowerUtils::GetHighestArmyPower(const ContinentContext& context, EntityData& entity) {
  // Starting from 0 means that an entity without powers, or with negative ones only, yields 0.
  double highestPower = 0;
  for (const auto& [type, power] : EntityAttributeUtils::GetBySource(context, entity, ATTRIBUTE_SOURCE)) {
    highestPower = std::max(highestPower, power);
  }
  return engine::Saturate<std::int32_t>(highestPower);
}

}  // namespace WorldShared
