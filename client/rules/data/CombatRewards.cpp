/*
 * Selects the reward collections that match a battle's tags and gathers what they grant.
 * Info::GetRewardSet comes first; the Add methods then walk the chosen collections and append
 * rewards for army power or destroyed towers to the caller's list. GetClampedRewards is a separate
 * step that scales such a list by the ratio of the army powers.
 */
#include "client/rules/data/CombatRewards.h"

#include <algorithm>
#include <cmath>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/CommanderRewards.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"

namespace CombatRewards {

const Redeemers& RewardCollection::GetRewards(const ByLevel& from, std::int32_t level) {
  // This is the first entry whose minimum lies above the level, so the one before it applies. With
  // minimums 1, 5 and 10, level 7 finds 10 and steps back to 5, while level -1 finds 1, which has
  // no predecessor and is used itself.
  const auto above = from.upper_bound(level);
  return above == from.begin() ? above->second : std::prev(above)->second;
}

void RewardSet::AddRedeemers(Redeemers& redeems, std::int32_t myArmyPower, std::int32_t enemyArmyPower) const {
  AddForArmyPower(&RewardCollection::Rewards, redeems, myArmyPower, enemyArmyPower);
}
void RewardSet::AddRedeemersForAlliance(Redeemers& redeems, std::int32_t myArmyPower,
                                        std::int32_t enemyArmyPower) const {
  AddForArmyPower(&RewardCollection::AllianceRewards, redeems, myArmyPower, enemyArmyPower);
}

void RewardSet::AddForArmyPower(Ranges ranges, Redeemers& redeems, std::int32_t myArmyPower,
                                std::int32_t enemyArmyPower) const {
  for (const RewardCollection* collection : collections) {
    AddRewardsFromArmyPowerRangeReward(collection->*ranges, redeems,
                                       collection->UseMyArmyPower ? myArmyPower : enemyArmyPower);
  }
}

void RewardSet::AddRewardsFromArmyPowerRangeReward(const std::vector<Rewards>& rewards, Redeemers& redeems,
                                                   std::int32_t armyPower) {
  const auto isInRange = [armyPower](const Rewards& range) {
    return range.MinArmyPower <= armyPower && armyPower <= range.MaxArmyPower;
  };
  // Ranges may overlap, and then their order in the data decides. If none contains the power,
  // nothing is added.
  const Rewards* found = engine::FindIf(rewards, isInRange);
  if (found) redeems.insert(redeems.end(), found->Redeemers.begin(), found->Redeemers.end());
}

void RewardSet::AddRedeemersForDestroyedGateTower(Redeemers& redeems, std::int32_t gateLevel) const {
  AddForTower(&RewardCollection::GateTower, redeems, gateLevel);
}
void RewardSet::AddRedeemersForDestroyedSentryTower(Redeemers& redeems, std::int32_t turretLevel) const {
  AddForTower(&RewardCollection::SentryTower, redeems, turretLevel);
}
void RewardSet::AddRedeemersForDestroyedCommanderTower(Redeemers& redeems, std::int32_t commanderLevel) const {
  AddForTower(&RewardCollection::CommanderTower, redeems, commanderLevel);
}

void RewardSet::AddForTower(Towers towers, Redeemers& redeems, std::int32_t level) const {
  // GetRewards would give the first entry for level 0 too, so this check is what keeps such a
  // tower from granting anything.
  if (level == 0) return;
  for (const RewardCollection* collection : collections) {
    const RewardCollection::ByLevel& byLevel = collection->*towers;
    // GetRewards dereferences an entry even if there is none, so empty maps must be skipped here.
    if (byLevel.empty()) continue;
    const Redeemers& rewards = RewardCollection::GetRewards(byLevel, level);
    redeems.insert(redeems.end(), rewards.begin(), rewards.end());
  }
}

Redeemers RewardSet::Flatten(const Redeemers& redeems) { return RedeemerObject::Flatten(redeems); }

Redeemers RewardSet::GetClampedRewards(const Redeemers& redeems, std::int32_t myArmyPower,
                                       std::int32_t enemyArmyPower) {
  const BalanceData* data = BalanceDataFacade::Instance().balancedata;
  const CommanderRewards::Info* rules = data ? data->commanderRewards.get() : nullptr;
  const float ratio = static_cast<float>(myArmyPower) / static_cast<float>(enemyArmyPower);
  Redeemers clamped;
  for (const RedeemerObject& redeemer : redeems) {
    // Without balance data the multiplier is 1 and amounts stay as they are.
    const float multiplier = rules ? rules->CombatLoot.GetMultiplier(redeemer.data, ratio, 1) : 1;
    const auto quantity =
        engine::Saturate<std::int64_t>(std::floor(multiplier * static_cast<float>(redeemer.quantity)));
    // Rounding down comes first: 3 at 0.3 gives 0.9, becomes 0 and is dropped. Only type, data and
    // quantity are carried over.
    if (quantity >= 1) clamped.push_back({redeemer.type, redeemer.data, quantity});
  }
  return clamped;
}

RewardSet Info::GetRewardSet(const std::vector<std::string>& combatTags) const {
  const auto isTag = [&](const std::string& tag) { return engine::Contains(combatTags, tag); };
  RewardSet set;
  for (const RewardCollection& collection : RewardCollections) {
    // A collection without tags matches every battle. The set stores pointers into
    // RewardCollections, so this Info must outlive it and stay unchanged.
    if (std::ranges::all_of(collection.CombatTags, isTag)) set.collections.push_back(&collection);
  }
  return set;
}

}  // namespace CombatRewards
