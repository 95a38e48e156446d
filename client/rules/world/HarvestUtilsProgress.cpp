// The progress of a harvest, and its loot.
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numeric>
#include <stdexcept>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRewards.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/Clock.h"
#include "client/rules/world/HarvestUtils.h"
#include "engine/core/Enum.h"
#include "engine/core/Saturate.h"

namespace WorldShared {
namespace {

// Bit positions stand for qualities, both in bonusFlags and in the byte kept for each roll, so
// more than eight would not fit.
constexpr std::int32_t kQualities = 8;

const HarvestData& RequireHarvest(const EntityData& entity) {
  if (entity.harvestData) return *entity.harvestData;
  throw std::runtime_error(fmt::format("no harvestData for eid = {}", entity.eid));
}

// Some callers drop the result and use this purely to reject an unknown id before they calculate.
// FindFactionData turns an unknown id into nullptr instead.
const WorldHarvestableConfig& RequireConfig(const HarvestData& harvest) {
  const auto* config = WorldRulesFacade::Instance().GetWorldHarvestableConfig(harvest.harvestableId);
  if (config) return *config;
  throw std::runtime_error(fmt::format("no harvestable config id={}", harvest.harvestableId));
}

const WorldHarvestableConfig::FactionData* FindFactionData(const ObjectData& harvestable, EntityFaction faction) {
  const auto* config = WorldRulesFacade::Instance().GetWorldHarvestableConfig(harvestable.configId);
  return config ? config->factionData.Find(engine::EnumName(faction)) : nullptr;
}

}  // namespace

bool HarvestUtils::IsHarvestComplete(const ContinentContext& context, const EntityData& entity) {
  return entity.harvestData && context.clock().GetTime() >= entity.harvestData->endTS;
}

std::int32_t HarvestUtils::GetSecondsRemaining(const ContinentContext& context, const EntityData& entity) {
  // Whole seconds, rounded toward zero: 1999 ms left gives 1, and 1 ms left gives 0 although
  // IsHarvestComplete is still false. The clamp turns the negative difference of an overdue
  // harvest into 0.
  const std::int64_t seconds = (RequireHarvest(entity).endTS - context.clock().GetTime()) / 1000;
  return static_cast<std::int32_t>(std::clamp<std::int64_t>(seconds, 0, INT32_MAX));
}

// Works backwards from the time left, and a partly gathered unit still counts as left. With 10
// units in 600000 ms each takes 60000 ms, so 300000 ms left means 5 units left and 5 collected.
std::int32_t HarvestUtils::GetQuantityCollected(const ContinentContext& context, const EntityData& entity) {
  const HarvestData& harvest = RequireHarvest(entity);
  RequireConfig(harvest);
  if (harvest.initialQuantity <= 0) return 0;
  // The division drops the remainder, so the result can be below zero early on: 1000 ms for 3
  // units makes 333 ms each, at the start 4 units count as left, and 3 - 4 is -1. CalcLootRedeems
  // and GetBonusLootCollected therefore test for values above zero. The minimum of 1 keeps the
  // divisor from being 0.
  const std::int32_t millisecondsPerUnit = std::max(1, harvest.initialDuration / harvest.initialQuantity);
  const auto millisecondsLeft = static_cast<double>(harvest.endTS - context.clock().GetTime());
  const auto unitsLeft = engine::Saturate<std::int32_t>(std::ceil(millisecondsLeft / millisecondsPerUnit));
  return harvest.initialQuantity - std::max(0, unitsLeft);
}

std::int32_t HarvestUtils::GetPartialRewardSeconds(const ContinentContext& context, EntityData& entity) {
  const HarvestData& harvest = RequireHarvest(entity);
  const auto duration = static_cast<float>(harvest.initialDuration);
  if (duration <= 0) return 0;
  const auto millisecondsLeft = static_cast<float>(harvest.endTS - context.clock().GetTime());
  const float fraction = engine::Clamp01(1 - millisecondsLeft / duration);
  // Dividing by the scaler credits a faster army with the time it saved. With 600000 ms, half of
  // them elapsed, and a scaler of 0.5, the result is 0.5 * (600000 / 0.5 / 1000) = 600 seconds.
  const float scaler = GetHarvestDurationScaler(context, entity, RequireConfig(harvest));
  return engine::Saturate<std::int32_t>(fraction * (duration / scaler / 1000));
}

std::int32_t HarvestUtils::PredictableBonusLoot::GetYieldAtRoll(std::int32_t qualityIndex,
                                                                std::int32_t rollIndex) const {
  // at() throws for a roll outside the harvest. The mask keeps the shift count below 32, and since
  // a roll is one byte, qualities 8 to 31 read as 0.
  return data.at(rollIndex) >> (qualityIndex & 31) & 1;
}

std::int32_t HarvestUtils::PredictableBonusLoot::GetTotalYield(std::int32_t qualityIndex, std::int32_t startIndex,
                                                               std::int32_t endIndex) const {
  std::int32_t yield = 0;
  for (std::int32_t roll = startIndex; roll < endIndex; ++roll) yield += GetYieldAtRoll(qualityIndex, roll);
  return yield;
}

HarvestUtils::PredictableBonusLoot HarvestUtils::CalcPredictableBonusLoot(const ContinentContext&,
                                                                          const HarvestData& harvestData) {
  RequireConfig(harvestData);
  if (harvestData.bonusQuantities.empty()) return {};
  const auto& requirements = BalanceDataFacade::Instance().Section(&BalanceData::world_harvesting).skillReqs;
  return CalcPredictableBonusLoot(harvestData.skill, harvestData.initialQuantity, harvestData.bonusFlags, requirements);
}

// Replays the rolls of a whole harvest in order, without chance. Each quality carries its own
// accumulator from roll to roll, so a later roll depends on those before it and the replay has to
// start at the first.
HarvestUtils::PredictableBonusLoot HarvestUtils::CalcPredictableBonusLoot(float skill, std::int32_t rollCount,
                                                                          std::int32_t bonusFlags,
                                                                          const std::vector<std::int32_t>& skillReqs) {
  constexpr std::int32_t kMaxRolls = 10'000'000;
  if (bonusFlags < 0 || bonusFlags >= 1 << kQualities) throw std::runtime_error("Invalid bonusFlags");
  if (rollCount > kMaxRolls) throw std::runtime_error(fmt::format("too many units in one harvest: {}", rollCount));
  PredictableBonusLoot loot;
  loot.data.resize(std::max(0, rollCount));
  float accumulators[kQualities] = {};
  for (std::uint8_t& yields : loot.data) {
    for (std::int32_t quality = 0; quality < kQualities; ++quality) {
      // Tested first, so skillReqs may have fewer than eight entries; at() throws if a set flag
      // has none.
      if (!(bonusFlags >> quality & 1)) continue;
      if (ShouldYieldBonusItem(accumulators[quality], skill, skillReqs.at(quality))) yields |= 1 << quality;
    }
  }
  return loot;
}

// Adds skillLevel / skillReq per roll and pays out once a whole item has built up: skill 50
// against 200 adds 0.25, so every fourth roll yields. Any part above 1 is carried over.
bool HarvestUtils::ShouldYieldBonusItem(float& accumulator, float skillLevel, std::int32_t skillReq) {
  // The cap limits a roll to one item. The argument order matters: 0 / 0 is NaN, for which
  // std::min returns its first argument, so a requirement of 0 yields on every roll even at skill
  // 0.
  accumulator += std::min(1.0f, skillLevel / static_cast<float>(skillReq));
  if (!(accumulator >= 1)) return false;
  accumulator -= 1;
  return true;
}

std::vector<std::int32_t> HarvestUtils::GetBonusLootCollected(const ContinentContext& context,
                                                              const EntityData& entity) {
  const HarvestData& harvest = RequireHarvest(entity);
  std::vector<std::int32_t> collectedLoot = harvest.bonusQuantities;
  // `bonusQuantities` already covers the first `lootQuantity` units. Ends that many too early, like the server.
  const std::int32_t end = GetQuantityCollected(context, entity) - harvest.lootQuantity;
  // With 8 units collected and 2 already counted, end is 6 and rolls 2 to 5 are added. A negative
  // quantity also stops here.
  if (end <= 0) return collectedLoot;
  const PredictableBonusLoot loot = CalcPredictableBonusLoot(context, harvest);
  for (std::int32_t quality = 0; quality < std::ssize(collectedLoot); ++quality) {
    collectedLoot[quality] += loot.GetTotalYield(quality, harvest.lootQuantity, end);
  }
  return collectedLoot;
}

std::int32_t HarvestUtils::GetHighestBonusQuality(const ContinentContext& context, const EntityData& entity) {
  const std::vector<std::int32_t> collectedLoot = GetBonusLootCollected(context, entity);
  const auto highestCollected =
      std::find_if(collectedLoot.rbegin(), collectedLoot.rend(), [](std::int32_t count) { return count > 0; });
  // Qualities count from 1: for {0, 2, 0, 9} the search from the back stops at index 3, giving 4.
  // Without a bonus the result is 1, the same as for the first quality alone.
  return std::max(1, static_cast<std::int32_t>(collectedLoot.rend() - highestCollected));
}

std::vector<RedeemerObject> HarvestUtils::CalcLootRedeems(const ContinentContext& context, const EntityData& entity,
                                                          EntityFaction lootFaction) {
  const std::int32_t quantity = GetQuantityCollected(context, entity);
  const std::vector<std::int32_t> bonus = GetBonusLootCollected(context, entity);
  // harvestData can be dereferenced here because GetQuantityCollected above throws if it is
  // missing.
  const auto& offer = RequireConfig(*entity.harvestData).factionData.At(engine::EnumName(lootFaction));
  std::vector<RedeemerObject> loot;
  if (quantity > 0 && offer.reward) loot.push_back(offer.reward->WithQuantity(quantity));
  for (std::size_t i = 0; i < std::min(bonus.size(), offer.bonusRewards.size()); ++i) {
    const RedeemerObject& reward = offer.bonusRewards[i];
    if (bonus[i] > 0 && !reward.type.empty()) loot.push_back(reward.WithQuantity(bonus[i]));
  }
  return loot;
}

std::vector<RedeemerObject> HarvestUtils::CalcLootRedeems(const ContinentContext& context, const EntityData& entity) {
  return CalcLootRedeems(context, entity, entity.faction);
}

// Relies on the other overload adding one entry per input entry, in the same order, even where the
// portion is 0. input must not be one of the output lists, since those are cleared first.
void HarvestUtils::SplitRedeemers(const std::vector<RedeemerObject>& input, float percent,
                                  std::vector<RedeemerObject>& listInPercent, std::vector<RedeemerObject>& remaining) {
  SplitRedeemers(input, percent, listInPercent);
  remaining.clear();
  for (std::size_t i = 0; i < input.size(); ++i) {
    remaining.push_back({input[i].type, input[i].data, input[i].quantity - listInPercent[i].quantity});
  }
}

void HarvestUtils::SplitRedeemers(const std::vector<RedeemerObject>& input, float percent,
                                  std::vector<RedeemerObject>& listInPercent) {
  listInPercent.clear();
  for (const RedeemerObject& entry : input) {
    // percent is a fraction, with 0.5 for half. Rounding up favours listInPercent: 5 items split
    // into 3, which leaves 2.
    const auto portion = engine::Saturate<std::int64_t>(std::ceil(static_cast<float>(entry.quantity) * percent));
    listInPercent.push_back({entry.type, entry.data, portion});
  }
}

const RedeemerObject* HarvestUtils::GetCommonLoot(const ObjectData& harvestable, EntityFaction faction) {
  const auto* offer = FindFactionData(harvestable, faction);
  return offer && offer->reward ? &*offer->reward : nullptr;
}

std::vector<RedeemerObject> HarvestUtils::GetAvailableBonusLoot(const ContinentContext& context,
                                                                const ObjectData& harvestable, EntityFaction faction) {
  std::vector<RedeemerObject> loot;
  GetAvailableBonusLoot(context, harvestable, faction, loot);
  return loot;
}

void HarvestUtils::GetAvailableBonusLoot(const ContinentContext&, const ObjectData& harvestable, EntityFaction faction,
                                         std::vector<RedeemerObject>& outBonusLoot) {
  const auto* offer = FindFactionData(harvestable, faction);
  if (!offer) return;
  // Tier 1 offers no bonus and each further tier one more: tier 3 gives two, and tier 9 is held to
  // the length of the list. Rewards are appended, so what outBonusLoot held stays.
  const std::ptrdiff_t count = std::clamp<std::ptrdiff_t>(harvestable.tier - 1, 0, std::ssize(offer->bonusRewards));
  outBonusLoot.insert(outBonusLoot.end(), offer->bonusRewards.begin(), offer->bonusRewards.begin() + count);
}

bool HarvestUtils::HasRewardsForFaction(const ContinentContext&, const ObjectData& harvestable, EntityFaction faction) {
  return GetCommonLoot(harvestable, faction) != nullptr;
}

void HarvestUtils::CalcHarvestMarkRewards(float buffMultiplier, std::int32_t secondsCompleted,
                                          const CommanderRewards::MarkInfo& markInfo, std::string_view harvestableType,
                                          std::vector<RedeemerObject>& redeems) {
  const RedeemerObject* reward = markInfo.Redeemers.Find(harvestableType);
  if (!reward || markInfo.SecondsPerMark <= 0) return;
  // In the default rounding mode halves go to the even number: 150 s at 60 s per mark gives 2, and
  // 210 s gives 4.
  const float marks =
      std::nearbyint(static_cast<float>(secondsCompleted) / static_cast<float>(markInfo.SecondsPerMark));
  // Tested before the buff, which thus can't lift a harvest too short for one mark over the limit.
  if (marks < 1) return;
  const float quantity = markInfo.AffectedByBuffs ? marks * buffMultiplier : marks;
  redeems.push_back({reward->type, reward->data, engine::Saturate<std::int64_t>(quantity)});
}

}  // namespace WorldShared
