#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/ObjectData.h"

namespace LootSteal {
struct Filter;
struct Phase;
struct StealableCategory;
}  // namespace LootSteal

namespace WorldShared {

// The loot that armies take from defeated opponents. Functions that distribute loot add it to the thieves' lists, and
// reduce the thieves' remaining room.
struct LootUtils {
  using Loot = std::vector<RedeemerObject>;
  using Amounts = std::vector<std::int64_t>;
  using Generator = std::function<int(int)>;  // returns a random number from 0 to its argument

  // Returns the tags of an attack on the hex, which decide the loot bonuses.
  static std::vector<std::string> LootStealTags(const ContinentContext& context, HexPos pos,
                                                EntityFaction attackerFaction);
  static std::vector<std::string> LootStealTags(const EntityData* entityAt, const ObjectData* objectAt,
                                                EntityFaction attackerFaction);
  // Returns how much a thief can carry.
  static std::int32_t GetLootSteal(const ContinentContext& context, EntityData& entity,
                                   const std::vector<std::string>& extraTags = {});

  static Loot CalcStolenLootRedeemsForBase(const Loot& availableLoot, std::int64_t lootSteal, bool isPlayer);
  static std::vector<Loot> CalcStolenLootRedeemsForBase(const Loot& availableLoot, const Amounts& lootStealPerThief,
                                                        bool isPlayer);
  static Loot CalcStolenLootRedeemsForHarvest(const Loot& availableLoot, std::int64_t lootSteal);
  static std::vector<Loot> CalcStolenLootRedeemsForHarvest(const Loot& availableLoot, const Amounts& lootStealPerThief);
  // Gets what a harvesting army keeps, and what the thief takes, in goods of the thief's faction. Returns false if
  // nothing is stolen.
  static bool CalcStolenLootRedeemsForHarvest(const ContinentContext& context, const EntityData& victim,
                                              EntityFaction thiefFaction, std::int32_t lootSteal, Loot& outVictimLoot,
                                              Loot& outThiefLoot);
  static bool CalcStolenLootRedeemsForHarvester(const ContinentContext& context, const EntityData& victim,
                                                EntityData& thief, Loot& outVictimLoot, Loot& outThiefLoot);
  // Returns the target's own loot for the thief's faction; null if there is none.
  static const Loot* CalcStolenLootRedeemsForNPC(const ContinentContext& context, const ObjectData& victim,
                                                 const EntityData& thief);

  static void Subtract(Loot& input, const Loot& toRemove);
  static Loot FactionSwapLootRedeems(const Loot& redeems);  // replaces goods with the other faction's equivalents

  // ---- Loot of the computer's targets
  static LootTable GenerateWorldNPCLoot(std::string_view lootProfileId);
  static Loot CoalesceLootRedeems(const Loot& redeems, bool includeSource);  // merges entries of the same kind
  static void RemoveLootFromList(const RedeemerObject& toRemove, Loot& coalescedList);
  static Loot GetDisplableLoot(std::string_view faction, const LootTable* lootData);
  static void Filter(const Loot& filter, const Loot& loot, Loot& result);  // adds to `result` what is not in `filter`

  // ---- Distribution among thieves, each of whom can carry a limited amount
  // Distributes each entry by the first category that matches it, and by the first matching phase of that category.
  static Loot CalcStolenLootRedeems(const Loot& availableLoot, std::int64_t lootSteal,
                                    const std::vector<LootSteal::StealableCategory>& stealableCategories);
  static std::vector<Loot> CalcStolenLootRedeems(const Loot& availableLoot, const Amounts& lootStealPerThief,
                                                 const std::vector<LootSteal::StealableCategory>& stealableCategories);
  // Returns a list for each category or phase, in order. Entries without a match are left out.
  static std::vector<Loot> GetLootByCategory(const Loot& availableLoot,
                                             const std::vector<LootSteal::StealableCategory>& stealableCategories);
  static std::vector<Loot> GetLootByPhase(const Loot& availableLoot, const std::vector<LootSteal::Phase>& phases);
  static Table<Loot> GroupLootBySource(const Loot& lootToGroup);  // entries without a source are left out
  static bool DoesFilterMatch(const RedeemerObject& redeem, const LootSteal::Filter& filter);
  static bool DoesTypeMatch(const RedeemerObject& redeem, const LootSteal::Filter& filter);
  static bool DoesDataMatch(const RedeemerObject& redeem, const LootSteal::Filter& filter);
  static bool DoRequiredAttributesMatch(const RedeemerObject& redeem, const LootSteal::Filter& filter);
  static bool DoesSourceMatch(const RedeemerObject& redeem, const LootSteal::Filter& filter);

  // ---- Distribution strategies
  static void DistributeFixedLootRedeems(Amounts& ioBucketSizes, const Loot& toDistribute, std::vector<Loot>& outLoot);
  static void DistributeSplitByRarityLootRedeems(Amounts& ioBucketSizes, const Loot& toDistribute,
                                                 std::vector<Loot>& outLoot);
  // Shuffles the items first if there is a generator, and reduces their quantities by what it distributes.
  static void DistributeRandomToMaxLootRedeems(Amounts& ioBucketSizes, Loot& itemsToDistribute,
                                               std::vector<Loot>& outLoot, const Generator& rng);
  // Applies the strategy of the phase.
  static void DistributeFromGroup(const LootSteal::Phase& phaseConfig, Amounts& bucketSizes, Loot& lootForPhase,
                                  std::vector<Loot>& lootPerThief, const Generator& rng);
  // Distributes as evenly as the room allows. Returns each thief's total, which the caller must subtract from the room.
  static Amounts DistributeEvenlyToVaryingSizedBuckets(const Amounts& bucketSizes, const Loot& itemsToDistribute,
                                                       std::vector<Loot>& outLoot);
  static std::int64_t GetAvailableBucketCount(const Amounts& remainingSpacePerBucket);  // buckets with room left
};

}  // namespace WorldShared
