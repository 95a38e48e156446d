#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"

// Rewards for battles. Client and world server calculate them in the same way.
namespace CombatRewards {

using Redeemers = std::vector<RedeemerObject>;

struct Rewards {
  std::int32_t MinArmyPower = 0;
  std::int32_t MaxArmyPower = 0;  // inclusive
  CombatRewards::Redeemers Redeemers;

  static void describe(auto& type) {
    Fields<&Rewards::MinArmyPower, &Rewards::MaxArmyPower, &Rewards::Redeemers>(type);
  }
};

// Rewards for battles that have all of `CombatTags`.
struct RewardCollection {
  using ByLevel = std::map<std::int32_t, Redeemers>;  // by minimum level; the first entry also applies below it

  std::vector<std::string> CombatTags;
  bool UseMyArmyPower = false;  // true: ranges refer to the player's army power; false: to the enemy's
  ByLevel GateTower;
  ByLevel SentryTower;
  ByLevel CommanderTower;
  std::vector<CombatRewards::Rewards> Rewards;
  std::vector<CombatRewards::Rewards> AllianceRewards;

  static const Redeemers& GetRewards(const ByLevel& from, std::int32_t level);  // `from` must not be empty

  static void describe(auto& type) {
    Fields<&RewardCollection::CombatTags, &RewardCollection::UseMyArmyPower, &RewardCollection::GateTower,
           &RewardCollection::SentryTower, &RewardCollection::CommanderTower, &RewardCollection::Rewards,
           &RewardCollection::AllianceRewards>(type);
  }
};

// The rewards that apply during one battle. The Add methods append to the caller's list.
class RewardSet {
 public:
  std::vector<const RewardCollection*> collections;

  bool HasRewards() const { return !collections.empty(); }
  void AddRedeemers(Redeemers& redeems, std::int32_t myArmyPower, std::int32_t enemyArmyPower) const;
  void AddRedeemersForAlliance(Redeemers& redeems, std::int32_t myArmyPower, std::int32_t enemyArmyPower) const;
  // Adds the first of `rewards` whose range contains the army power.
  static void AddRewardsFromArmyPowerRangeReward(const std::vector<Rewards>& rewards, Redeemers& redeems,
                                                 std::int32_t armyPower);
  void AddRedeemersForDestroyedGateTower(Redeemers& redeems, std::int32_t gateLevel) const;
  void AddRedeemersForDestroyedSentryTower(Redeemers& redeems, std::int32_t turretLevel) const;
  void AddRedeemersForDestroyedCommanderTower(Redeemers& redeems, std::int32_t commanderLevel) const;

  static Redeemers Flatten(const Redeemers& redeems);  // merges entries of the same type and data
  // Multiplies each reward by the loot multiplier for the ratio of the armies' powers. Drops what falls below 1.
  static Redeemers GetClampedRewards(const Redeemers& redeems, std::int32_t myArmyPower, std::int32_t enemyArmyPower);

 private:
  using Ranges = std::vector<Rewards> RewardCollection::*;
  void AddForArmyPower(Ranges ranges, Redeemers& redeems, std::int32_t myArmyPower, std::int32_t enemyArmyPower) const;
  using Towers = RewardCollection::ByLevel RewardCollection::*;
  void AddForTower(Towers towers, Redeemers& redeems, std::int32_t level) const;
};

struct Info {
  std::vector<RewardCollection> RewardCollections;

  RewardSet GetRewardSet(const std::vector<std::string>& combatTags) const;

  static void describe(auto& type) { Fields<&Info::RewardCollections>(type); }
};

}  // namespace CombatRewards
