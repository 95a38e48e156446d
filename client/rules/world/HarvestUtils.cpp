/*
 * Decides whether an army or its group may harvest an object, how much the object holds and how
 * long the harvest takes. The functions keep no state; they read the rules and balance tables
 * through facades, and other armies through the context. Eligibility runs from CanHarvest through
 * QualifiedForHarvest to IsUnlocked. Duration is GetSecondsPerLoot times the quantity, scaled by
 * speed. Speed, skill and quantity bonus share GroupStat, which takes the best army's value and
 * adds what a curve grants for the others.
 */
#include "client/rules/world/HarvestUtils.h"

#include <algorithm>
#include <cmath>

#include "client/core/runtime/Time.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/LocalizerFacade.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/CommonUtils.h"
#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/rules/world/WSLogger.h"
#include "engine/core/Enum.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

namespace WorldShared {
namespace {

using Activity = WorldHarvestableActivity;

const WorldHarvestableConfig& RowOf(const ObjectData& harvestable) {
  return WorldRulesFacade::Instance().worldRules->WorldHarvestables.At(harvestable.configId);
}

const WorldHarvesting::Info& HarvestingInfo() {
  return BalanceDataFacade::Instance().Section(&BalanceData::world_harvesting);
}

std::int32_t LevelForRallies(EntityFaction faction) {
  return WorldRulesFacade::Instance().GetUnlockLevelForRallyHarvest(engine::EnumName(faction));
}

bool GivesItem(const RedeemerObject& reward, std::string_view itemId) {
  return reward.type == "inv" && reward.data == itemId;
}

}  // namespace

const std::string& HarvestUtils::GetHarvestableType(const WorldHarvestableConfig& config, EntityFaction faction) {
  return config.factionData.At(engine::EnumName(faction)).type;
}

std::string HarvestUtils::GetHarvestableType(const ObjectData* harvestable, EntityFaction faction) {
  if (!harvestable || harvestable->type != ObjectType::Harvestable) return {};
  return GetHarvestableType(RowOf(*harvestable), faction);
}

std::string HarvestUtils::GetHarvestableTypeAtPos(const ContinentContext& context, HexPos pos, EntityFaction faction) {
  return GetHarvestableType(context.continent().GetObjectAt(pos).get(), faction);
}

// Uses Find and null checks instead of At, so no harvest, a missing row or a faction without an
// entry gives an empty string. HarvestBoosts relies on that to reject items.
std::string HarvestUtils::GetHarvestableTypeAtEntity(const ContinentContext&, const EntityData& entity) {
  if (!entity.harvestData) return {};
  const auto* config = WorldRulesFacade::Instance().GetWorldHarvestableConfig(entity.harvestData->harvestableId);
  const auto* factionConfig = config ? config->factionData.Find(engine::EnumName(entity.faction)) : nullptr;
  return factionConfig ? factionConfig->type : std::string();
}

bool HarvestUtils::IsHarvestableRally(const ContinentContext&, const ObjectData& harvestable) {
  // The type test must come first: for other objects it stops the evaluation, so RowOf isn't asked
  // for a row that their config id may not have.
  return harvestable.type == ObjectType::Harvestable && RowOf(harvestable).activity == Activity::RallyOnly;
}

std::string HarvestUtils::GetHarvestTypeVerbText(std::string_view harvestableType) {
  return LocalizerFacade::GetString("ID_UI_HARVESTTYPE_VERB_" + engine::ToUpper(harvestableType));
}

std::string HarvestUtils::GetHarvestTypeVerbText(const ContinentContext& continentContext, HexPos pos) {
  const auto faction = engine::ParseEnum<EntityFaction>(LocalizerFacade::GetFaction());
  return GetHarvestTypeVerbText(
      GetHarvestableTypeAtPos(continentContext, pos, faction.value_or(EntityFaction::Neutral)));
}

std::string HarvestUtils::GetHarvestTypeTimeText(std::string_view harvestableType) {
  return LocalizerFacade::GetString("ID_UI_HARVESTTYPE_TIME_" + engine::ToUpper(harvestableType));
}

// Searches the common and bonus rewards of each faction and stops at the first match, so if
// several rows give the item, the table's order decides.
const WorldHarvestableConfig* HarvestUtils::FindHarvestableConfigWithItem(std::string_view itemId) {
  for (const auto& [id, config] : WorldRulesFacade::Instance().worldRules->WorldHarvestables) {
    for (const auto& [faction, own] : config.factionData) {
      const bool isBonus = std::ranges::any_of(own.bonusRewards, [&](const auto& it) { return GivesItem(it, itemId); });
      if (isBonus || (own.reward && GivesItem(*own.reward, itemId))) return &config;
    }
  }
  return nullptr;
}

bool HarvestUtils::CanHarvest(const ContinentContext& context, const EntityData& entity,
                              const ObjectData& harvestable) {
  constexpr std::int32_t kUnlimited = -1;
  // The group decides the kind of harvest: an army with a group may take RallyOnly and Any
  // objects, one without may take SoloOnly and Any.
  const Activity requiredActivity = RallyUtils::HasGroup(entity) ? Activity::RallyOnly : Activity::SoloOnly;
  const Activity activity = RowOf(harvestable).activity;
  if (activity != Activity::Any && activity != requiredActivity) return false;
  // A quantity of -1 marks an object that never runs out; 0 means that it is used up.
  const bool isLeft = harvestable.quantity > 0 || harvestable.quantity == kUnlimited;
  return isLeft && QualifiedForHarvest(context, entity, harvestable);
}

bool HarvestUtils::QualifiedForHarvest(const ContinentContext& context, const EntityData& entity,
                                       const ObjectData& harvestable) {
  if (!PassAllianceProtection(context, entity, harvestable) || entity.type != EntityType::Army) return false;
  return IsUnlocked(RowOf(harvestable), EntityUtils::GetCommonsLevel(context, entity.uid), entity.faction);
}

bool HarvestUtils::PassAllianceProtection(const ContinentContext&, const EntityData& entity,
                                          const ObjectData& harvestable) {
  // An aid of 0 means that no alliance holds the object, so this check passes for anyone,
  // including an army without an alliance.
  return harvestable.aid == 0 || harvestable.aid == entity.aid;
}

// SoloOnly rows use their own level, RallyOnly and Any rows only the faction's rally level. The
// overload below also applies the row's level, so the two can differ: with row level 10 and rally
// level 6, an Any row at commons level 8 is unlocked here but not there.
bool HarvestUtils::IsUnlocked(const WorldHarvestableConfig& config, std::int32_t commonsLevel, EntityFaction faction) {
  return commonsLevel >= (config.activity == Activity::SoloOnly ? config.minCommonsLevel : LevelForRallies(faction));
}

bool HarvestUtils::IsUnlocked(const WorldHarvestableConfig& config, std::int32_t commonsLevel, EntityFaction faction,
                              std::int32_t& reqLevel) {
  reqLevel = config.minCommonsLevel;
  if (config.activity != Activity::SoloOnly) reqLevel = std::max(reqLevel, LevelForRallies(faction));
  return commonsLevel >= reqLevel;
}

// The levels must be in ascending order. The index of the first one above the commander's level,
// plus 1, is the tier: with levels 5, 10 and 20, level 4 gives tier 1, level 12 gives tier 3 and
// level 20 gives tier 4.
std::int32_t HarvestUtils::MaxHarvestTierForCommander(const EntityData& cmdrEntity) {
  const std::vector<int>& levels = HarvestingInfo().minCommanderLevels;
  const auto tooHigh = std::ranges::find_if(levels, [&](int level) { return level > cmdrEntity.level; });
  return static_cast<std::int32_t>(tooHigh - levels.begin()) + 1;
}

std::int32_t HarvestUtils::GetInitialQuantity(const WorldHarvestableConfig& harvestableConfig, std::int32_t tier) {
  const std::vector<int>* quantities = &harvestableConfig.quantityPerTier;
  if (quantities->empty()) {
    const bool isRally = harvestableConfig.activity == Activity::RallyOnly;
    quantities = isRally ? &HarvestingInfo().rallyQuantityPerTier : &HarvestingInfo().quantityPerTier;
  }
  // Must come before the clamp, whose upper bound would be -1 for an empty list.
  if (quantities->empty()) return 0;
  // Tiers count from 1, and those out of range use the nearest entry: with quantities 100, 200 and
  // 300, tier 0 gives 100 and tier 5 gives 300.
  return (*quantities)[std::clamp(tier - 1, 0, static_cast<std::int32_t>(quantities->size()) - 1)];
}

std::int32_t HarvestUtils::GetInitialQuantityIncludingBonus(const ObjectData& harvestable,
                                                            std::int32_t bonusQuantityStat) {
  // The stat is a percentage: 25 gives a factor of 1.25, so 200 units become 250.
  const float factor = static_cast<float>(bonusQuantityStat) / 100 + 1;
  return engine::Saturate<std::int32_t>(factor * static_cast<float>(harvestable.quantity));
}

std::int32_t HarvestUtils::GetSecondsPerLoot(const WorldHarvestableConfig& harvestableConfig, std::int32_t tier) {
  // A value in the row applies to every tier, even tier 0. Without one, a tier that the shared
  // table doesn't cover is logged and costs a day per unit.
  if (harvestableConfig.secondsPerLoot != 0) return harvestableConfig.secondsPerLoot;
  if (tier == 0) {
    Log::Write("Trying to harvest in tier=0 is not supported unless WorldHarvestableConfig sets a secondsPerLoot");
    return Hux::Time::kSecondsPerDay;
  }
  const std::vector<int>& seconds = HarvestingInfo().secondsPerLootPerTier;
  if (tier > 0 && tier <= std::ssize(seconds)) return seconds[tier - 1];
  Log::Write("Error: balanceData/world_harvesting secondsPerLootPerTier doesn't contain enough entries for tier={0}",
             tier);
  return Hux::Time::kSecondsPerDay;
}

// Speed is a percentage added to the base rate, so 50 gives 1 / 1.5, about 0.67 of the time, and
// 100 gives half.
float HarvestUtils::GetHarvestDurationScaler(float speed) { return 1 / (speed / 100 + 1); }

float HarvestUtils::GetHarvestDurationScaler(const ContinentContext& context, EntityData& entity,
                                             const WorldHarvestableConfig& harvestableConfig,
                                             std::optional<float> joinerSpeed) {
  return GetHarvestDurationScaler(GetHarvestSpeed(context, entity, harvestableConfig, joinerSpeed));
}

std::int64_t HarvestUtils::GetHarvestDurationMS(const ContinentContext&, const ObjectData& harvestable, float speed) {
  const auto seconds = static_cast<float>(GetSecondsPerLoot(RowOf(harvestable), harvestable.tier));
  // Multiplying in float avoids 32-bit overflow: 60 seconds for 100000 units is 6 billion
  // milliseconds. Floats keep about seven digits, so long durations are not exact to the
  // millisecond.
  const float duration = seconds * 1000 * static_cast<float>(harvestable.quantity);
  return engine::Saturate<std::int64_t>(GetHarvestDurationScaler(speed) * duration);
}

std::int64_t HarvestUtils::GetHarvestDurationMS(const ContinentContext& context, const ObjectData& harvestable,
                                                EntityData& entity) {
  return GetHarvestDurationMS(context, harvestable, GetHarvestSpeed(context, entity, RowOf(harvestable)));
}

std::vector<std::string> HarvestUtils::GetHarvestTags(std::string_view commanderId, EntityFaction faction,
                                                      const WorldHarvestableConfig& harvestableConfig) {
  std::vector<std::string> tags{"wmh", GetHarvestableType(harvestableConfig, faction), harvestableConfig.id};
  // The commander must have a row in the rules, as its class becomes a tag too. An empty id leaves
  // both tags out.
  if (!commanderId.empty()) {
    tags.emplace_back(commanderId);
    tags.emplace_back(WorldRulesFacade::Instance().worldRules->Commanders.At(commanderId).classId);
  }
  tags.emplace_back(harvestableConfig.activity == Activity::RallyOnly ? "rally" : "solo");
  return tags;
}

std::vector<std::string> HarvestUtils::GetHarvestTags(const EntityData& entity, const WorldHarvestableConfig& config) {
  return GetHarvestTags(entity.configId, entity.faction, config);
}

float HarvestUtils::GetArmyHarvestStat(const ContinentContext& context, EntityData& entity, std::string_view statID,
                                       const WorldHarvestableConfig& harvestableConfig) {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  const CommanderLevelConfig* level = rules.GetCommanderLevelConfig(entity.configId, entity.level);
  if (!level) return 0;
  const float* stat = level->stats.Find(statID);
  // A stat that the level row lacks starts at 0 and can still be raised by bonuses, while a
  // missing level row returns 0 before they are applied.
  double value = stat ? *stat : 0;
  EntityAttributeUtils::GetModifiedValue(context, entity, CommanderStatID::GetEntityAttributeType(statID), value,
                                         GetHarvestTags(entity, harvestableConfig));
  return static_cast<float>(value);
}

float HarvestUtils::GetHarvestStat(const ContinentContext& context, EntityData& entity, std::string_view statID,
                                   const WorldHarvestableConfig& harvestableConfig, std::optional<float> joinerStat) {
  // A lone army ignores joinerStat, and its value has no lower limit here. A group's search starts
  // at 0, so its best is never below that.
  if (!RallyUtils::HasGroup(entity)) return GetArmyHarvestStat(context, entity, statID, harvestableConfig);
  float bestStat = std::max(0.0f, joinerStat.value_or(0));
  for (const ParticipantData& participant : entity.groupData->participants) {
    // Armies that the continent can't find are skipped, here and in GetAdditionalHarvestStat, so
    // both work on the same set.
    if (const auto army = context.continent().TryGetEntity(participant.eid)) {
      bestStat = std::max(bestStat, GetArmyHarvestStat(context, *army, statID, harvestableConfig));
    }
  }
  return bestStat;
}

// Requires a group, since groupData is used without a check; GroupStat ensures this. With armies
// at 100 and 60 and a joiner at 80, the 60 and the 80 contribute. With a joiner at 120,
// GetHarvestStat returns 120, and the 60 and the 100 contribute.
float HarvestUtils::GetAdditionalHarvestStat(const ContinentContext& context, EntityData& groupEntity,
                                             std::string_view harvestStatID,
                                             const WorldHarvestableConfig& harvestableConfig,
                                             const std::vector<WorldHarvesting::HarvestStatTier>& costTiers,
                                             std::optional<float> joinerStatAmount) {
  std::vector<std::pair<float, std::shared_ptr<EntityData>>> armies;
  for (const ParticipantData& participant : groupEntity.groupData->participants) {
    if (auto army = context.continent().TryGetEntity(participant.eid)) {
      const float stat = GetArmyHarvestStat(context, *army, harvestStatID, harvestableConfig);
      armies.emplace_back(stat, std::move(army));
    }
  }
  // Taken only once the list is full, since growing the vector could invalidate the iterator. On a
  // tie the first army is the best and the others still contribute.
  const auto bestArmy = std::ranges::max_element(armies, {}, [](const auto& army) { return army.first; });
  float sum = 0;
  for (auto army = armies.begin(); army != armies.end(); ++army) {
    if (army == bestArmy) continue;
    const float contribution = GetParticipantStatContribution(army->first, costTiers);
    if (army->first > 0 && contribution == 0) {
      Log::Write("BadStat harvestStatID=${0} stat=${1} participant=${2}", harvestStatID, army->first,
                 CommonUtils::Stringify(*army->second));
    }
    sum += contribution;
  }
  // The weaker of the joiner and the best army contributes to the stronger one.
  if (!joinerStatAmount || bestArmy == armies.end()) return sum;
  return sum + GetParticipantStatContribution(std::min(*joinerStatAmount, bestArmy->first), costTiers);
}

float HarvestUtils::GetParticipantStatContribution(float particiapntStat,
                                                   const std::vector<WorldHarvesting::HarvestStatTier>& costTiers) {
  // Without a curve each contribution is a flat 1, whatever the stat.
  if (costTiers.empty()) return 1;
  // The tiers must be in ascending order of stat. At or below the first tier, its scaler applies.
  // Above the last one the scaler stays 0, so the contribution is 0 and an error is logged.
  const auto next = std::ranges::find_if(costTiers, [&](const auto& tier) { return tier.stat >= particiapntStat; });
  float scaler = 0;
  if (next == costTiers.begin()) {
    scaler = next->scaler;
  } else if (next != costTiers.end()) {
    const auto previous = next - 1;
    // The stat is above previous->stat and at most next->stat, so the divisor is positive. With a
    // scaler of 0.5 at 100 and 0.25 at 200, a stat of 150 gives t = 0.5, a scaler of 0.375 and
    // 56.25, which is rounded up to 57.
    const float t = (particiapntStat - previous->stat) / (next->stat - previous->stat);
    scaler = t * next->scaler + (1 - t) * previous->scaler;
  }
  if (scaler == 0) {
    Log::Write("[ERROR]: GetParticipantStatContribution speed not found on curve particiapntStat={0}", particiapntStat);
  }
  return std::ceil(scaler * particiapntStat);
}

namespace {

float GroupStat(const ContinentContext& context, EntityData& entity, std::string_view stat,
                const WorldHarvestableConfig& config, const std::vector<WorldHarvesting::HarvestStatTier>& curve,
                std::optional<float> joiner) {
  const float bestStat = HarvestUtils::GetHarvestStat(context, entity, stat, config, joiner);
  // A lone army must return here, because GetAdditionalHarvestStat reads groupData. In a group
  // with stats 100 and 50 and a scaler of 0.5 at 50, the result is 100 + 25 = 125.
  if (!RallyUtils::HasGroup(entity)) return bestStat;
  return bestStat + HarvestUtils::GetAdditionalHarvestStat(context, entity, stat, config, curve, joiner);
}

}  // namespace

float HarvestUtils::GetHarvestSpeed(const ContinentContext& context, EntityData& entity,
                                    const WorldHarvestableConfig& harvestableConfig, std::optional<float> joinerSpeed) {
  const std::string stat =
      CommanderStatID::GetHarvestableSpeedID(GetHarvestableType(harvestableConfig, entity.faction));
  return GroupStat(context, entity, stat, harvestableConfig, HarvestingInfo().rallyHarvestSpeedCurve, joinerSpeed);
}

std::int32_t HarvestUtils::GetHarvestSkill(const ContinentContext& context, EntityData& entity,
                                           const WorldHarvestableConfig& harvestableConfig,
                                           std::optional<float> joinerSkill) {
  const std::string stat =
      CommanderStatID::GetHarvestableSkillID(GetHarvestableType(harvestableConfig, entity.faction));
  return engine::Saturate<std::int32_t>(
      GroupStat(context, entity, stat, harvestableConfig, HarvestingInfo().rallyHarvestSkillCurve, joinerSkill));
}

std::int32_t HarvestUtils::GetHarvestQuantityBonus(const ContinentContext& context, EntityData& entity,
                                                   const WorldHarvestableConfig& harvestableConfig,
                                                   std::optional<float> joinerQuantityBonus) {
  // Unlike speed and skill, this stat isn't tied to a type of harvestable, though the harvest's
  // tags still decide which bonuses apply.
  const auto& curve = HarvestingInfo().rallyHarvestQuantityBonusCurve;
  return engine::Saturate<std::int32_t>(
      GroupStat(context, entity, CommanderStatID::QuantityBonus, harvestableConfig, curve, joinerQuantityBonus));
}

}  // namespace WorldShared
