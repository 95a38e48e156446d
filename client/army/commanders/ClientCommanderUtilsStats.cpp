// Speed and other stats of the player's commanders.

#include <algorithm>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/LocalizerFacade.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/goods/WorldBuffs.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Format.h"
#include "engine/core/Saturate.h"

using Hux::Zentro::Buff;
using Hux::Zentro::BuffList;
using Hux::Zentro::BuffsManager;
using WorldShared::HarvestUtils;
using WorldShared::MovementUtils;

namespace {

// Computes stats as a pair of values, with and without buffs, and derives speeds and harvest times
// from them. Nearly everything passes through GetBuffedCommanderStat: it takes the base value from
// the rules, gathers the player's world buffs and the buffs from the commander's talents, keeps
// those that grant the stat for the given action tags, and adds their sum. The harvest functions
// pick the stat and tags by the type of harvestable and then turn speed into milliseconds. Nothing
// is cached, so each call reflects the current buffs and talents.
const CommanderConfig* ConfigOf(const CommanderData& commander) {
  return WorldRulesFacade::Instance().GetCommanderConfig(commander.commanderId);
}

const WorldHarvestableConfig& HarvestableOf(const WorldShared::ObjectData& harvestable) {
  return WorldRulesFacade::Instance().worldRules->WorldHarvestables.At(harvestable.configId);
}

// Time for the full quantity before any speed is applied: 50 units at 2 seconds each give 50 *
// 1000 * 2 = 100000 ms. Callers multiply this by a scaler.
float UnscaledHarvestMS(const WorldShared::ObjectData& harvestable) {
  const auto seconds =
      static_cast<float>(HarvestUtils::GetSecondsPerLoot(HarvestableOf(harvestable), harvestable.tier));
  return static_cast<float>(harvestable.quantity) * 1000.0f * seconds;
}

}  // namespace

// ---- Buffs

bool ClientCommanderUtils::ShouldIncludeBuffSource(std::string_view source) {
  // The source is looked up as a commander id: a hit excludes that part of the buff, and any other
  // source is included.
  return !WorldRulesFacade::Instance().GetCommanderConfig(source);
}

bool ClientCommanderUtils::DoesBuffGrantAttribute(const Buff& buff, std::string_view attributeName, Tags actionTags) {
  return WorldBuffs::Grants(buff, attributeName, actionTags);
}

BuffList ClientCommanderUtils::GetBuffsFromTalents(const CommanderData& commander, std::string_view statId,
                                                   Tags actionTags) {
  const auto* buffs = Hux::Zentro::Hub::Find<BuffsManager>();
  // Without a buffs manager there is no database to resolve talents against, so talents then
  // contribute nothing.
  if (!buffs) return {};
  BuffList found = GetTalentBuffs(commander.commanderId, commander.level, commander.talentRanks, buffs->DB());
  const std::string attribute = fmt::format("stat.{}", statId);
  // The talents yield buffs for all kinds of stats, so those that do not grant this one under
  // these tags are dropped.
  std::erase_if(found, [&](const auto& buff) { return !DoesBuffGrantAttribute(*buff, attribute, actionTags); });
  return found;
}

CommanderStatValues<float> ClientCommanderUtils::GetBuffedCommanderStat(const CommanderData& commander,
                                                                        std::string_view statId, Tags actionTags,
                                                                        BuffList* talentBuffs) {
  const std::string attribute = fmt::format("stat.{}", statId);
  BuffList found;
  // If the manager is missing, the list stays empty and the talents add nothing either, so no buff
  // reaches the sum below.
  if (const auto* buffs = Hux::Zentro::Hub::Find<BuffsManager>()) buffs->FindBuffs("world", found);
  std::erase_if(found, [&](const auto& buff) { return !DoesBuffGrantAttribute(*buff, attribute, actionTags); });

  const float base = WorldRulesFacade::Instance().GetCommanderStat(commander.commanderId, commander.level, statId);
  const BuffList buffsFromTalents = GetBuffsFromTalents(commander, statId, actionTags);
  // Added after the filter above because this list has already been filtered the same way. Both
  // kinds go into one list so that the bonus is worked out over all of them at once.
  found.insert(found.end(), buffsFromTalents.begin(), buffsFromTalents.end());
  // Replaces whatever the caller's list held, so it cannot be used to collect buffs over several
  // calls.
  if (talentBuffs) *talentBuffs = buffsFromTalents;
  // The bonus is a whole number while the base may have a fraction: a base of 2.5 with a bonus of
  // 1 gives 3.5 buffed and 2.5 unbuffed. The filter leaves out the parts of a buff whose source is
  // a commander.
  const std::int32_t bonus = BuffsManager::GetBuffAmount(found, base, &ClientCommanderUtils::ShouldIncludeBuffSource);
  return {base + static_cast<float>(bonus), base};
}

// ---- Stats

CommanderStatValues<float> ClientCommanderUtils::GetBuffedCommanderMoveSpeed(const CommanderData& commander) {
  const CommanderConfig* config = ConfigOf(commander);
  // Commander id and class id serve as the tags, so buffs tied to either can be matched. A
  // commander without a row gets an empty class tag.
  const std::string tags[] = {commander.commanderId, config ? config->classId : std::string()};
  const auto speed = GetBuffedCommanderStat(commander, CommanderStatID::MoveSpeed, tags);
  // Both values take the same factor, so the ratio between buffed and unbuffed speed is kept.
  return {speed.BuffedValue * MovementUtils::kMinutesPerSecond, speed.UnBuffedValue * MovementUtils::kMinutesPerSecond};
}

CommanderStatValues<float> ClientCommanderUtils::GetBuffedCommanderLootSteal(const CommanderData& commander,
                                                                             Tags actionTags, BuffList* talentBuffs) {
  return GetBuffedCommanderStat(commander, CommanderStatID::LootSteal, actionTags, talentBuffs);
}

std::string ClientCommanderUtils::GetStatDisplayString(std::string_view statId, float value) {
  const std::string number = engine::Format("{0}", value);
  const std::string key = CommanderStatID::GetFormatLocKey(statId);
  // Stats without a format text are shown as the bare number.
  return LocalizerFacade::HasString(key) ? LocalizerFacade::Substitute(key, "number", number) : number;
}

// ---- Harvests

CommanderStatValues<float> ClientCommanderUtils::CalcHarvestSpeed(const WorldShared::ObjectData& harvestable,
                                                                  const CommanderData& commander) {
  const WorldHarvestableConfig& config = HarvestableOf(harvestable);
  const auto faction = LocalPlayerUtils::EntityFaction();
  // The type of harvestable, as the player's faction sees it, selects the speed stat, so a
  // commander can be fast at one type and slow at another.
  return GetBuffedCommanderStat(
      commander, CommanderStatID::GetHarvestableSpeedID(HarvestUtils::GetHarvestableType(config, faction)),
      HarvestUtils::GetHarvestTags(commander.commanderId, faction, config));
}

CommanderStatValues<std::int64_t> ClientCommanderUtils::CalcHarvestDuration(const WorldShared::ObjectData& harvestable,
                                                                            const CommanderData& commander) {
  const auto speed = CalcHarvestSpeed(harvestable, commander);
  const float unscaledMS = UnscaledHarvestMS(harvestable);
  const auto durationAt = [&](float harvestSpeed) {
    // A float beyond the range of the integer cannot be cast with a defined result, so very long
    // durations are limited to that range instead.
    return engine::Saturate<std::int64_t>(double{unscaledMS * HarvestUtils::GetHarvestDurationScaler(harvestSpeed)});
  };
  // Only the scaler differs between the two durations; quantity and seconds per unit are the same
  // for both.
  return {durationAt(speed.BuffedValue), durationAt(speed.UnBuffedValue)};
}

std::int64_t ClientCommanderUtils::CalcHarvestDuration(const WorldShared::ContinentContext& context,
                                                       const WorldShared::ObjectData& harvestable,
                                                       WorldShared::EntityData& army,
                                                       std::optional<float> joinerSpeed) {
  // Here the scaler comes from the whole army, and from the speed of a joiner if one is given,
  // rather than from one commander's stat. That is why a single duration results instead of a
  // pair.
  const float scaler = HarvestUtils::GetHarvestDurationScaler(context, army, HarvestableOf(harvestable), joinerSpeed);
  return engine::Saturate<std::int64_t>(double{scaler * UnscaledHarvestMS(harvestable)});
}
