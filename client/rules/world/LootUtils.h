#pragma once

#include <optional>
#include <span>
#include <vector>

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/ObjectData.h"

namespace LootSteal {
struct Filter;
struct Phase;
struct StealableCategory;
}  // namespace LootSteal

namespace WorldShared {

// What armies take from those whom they defeat.
struct LootUtils {
  using Loot = std::vector<RedeemerObject>;
  using Amounts = std::vector<std::int64_t>;

  // What an attack on the hex is, for bonuses on loot.
  static std::vector<std::string> LootStealTags(const ContinentContext& context, HexPos pos,
                                                EntityFaction attackerFaction);
  static std::vector<std::string> LootStealTags(const EntityData* entityAt, const ObjectData* objectAt,
                                                EntityFaction attackerFaction);
  static std::int32_t GetLootSteal(const ContinentContext& context, EntityData& entity,
                                   const std::vector<std::string>& extraTags = {});  // how much a thief can carry

  static Loot CalcStolenLootRedeemsForBase(const Loot& availableLoot, std::int64_t lootSteal, bool isPlayer);
  static std::vector<Loot> CalcStolenLootRedeemsForBase(const Loot& availableLoot, const Amounts& lootStealPerThief,
                                                        bool isPlayer);
  static Loot CalcStolenLootRedeemsForHarvest(const Loot& availableLoot, std::int64_t lootSteal);
  static std::vector<Loot> CalcStolenLootRedeemsForHarvest(const Loot& availableLoot, const Amounts& lootStealPerThief);
  // What an army that harvests keeps, and what the thief gets in goods of its own faction. False: nothing.
  static bool CalcStolenLootRedeemsForHarvest(const ContinentContext& context, const EntityData& victim,
                                              EntityFaction thiefFaction, std::int32_t lootSteal, Loot& outVictimLoot,
                                              Loot& outThiefLoot);
  static bool CalcStolenLootRedeemsForHarvester(const ContinentContext& context, const EntityData& victim,
                                                EntityData& thief, Loot& outVictimLoot, Loot& outThiefLoot);
  // The target's own list; null when it has none for the thief.
  static const Loot* CalcStolenLootRedeemsForNPC(const ContinentContext& context, const ObjectData& victim,
                                                 const EntityData& thief);

  static void Subtract(Loot& input, const Loot& toRemove);
  static Loot FactionSwapLootRedeems(const Loot& redeems);  // with the goods of the other faction

  // The computer's targets.
  static LootTable GenerateWorldNPCLoot(std::string_view lootProfileId);
  static Loot CoalesceLootRedeems(const Loot& redeems, bool includeSource);  // a line for each kind
  static void RemoveLootFromList(const RedeemerObject& toRemove, Loot& coalescedList);
  static Loot GetDisplableLoot(std::string_view faction, const LootTable* lootData);
  static void Filter(const Loot& filter, const Loot& loot, Loot& result);  // adds what `filter` does not name

  // Shares loot among thieves, each of whom carries a limited amount. A kind of loot goes by the first category that it
  // fits, and there by the first phase.
  static Loot CalcStolenLootRedeems(const Loot& availableLoot, std::int64_t lootSteal,
                                    const std::vector<LootSteal::StealableCategory>& stealableCategories);
  static std::vector<Loot> CalcStolenLootRedeems(const Loot& availableLoot, const Amounts& lootStealPerThief,
                                                 const std::vector<LootSteal::StealableCategory>& stealableCategories);
  static bool DoesFilterMatch(const RedeemerObject& redeem, const LootSteal::Filter& filter);

  // The ways to share. Each lowers the room that the thieves have left, and adds to what they have.
  static void DistributeFixedLootRedeems(Amounts& ioBucketSizes, const Loot& toDistribute, std::vector<Loot>& outLoot);
  static void DistributeSplitByRarityLootRedeems(Amounts& ioBucketSizes, const Loot& toDistribute,
                                                 std::vector<Loot>& outLoot);
  static void DistributeRandomToMaxLootRedeems(Amounts& ioBucketSizes, Loot itemsToDistribute,
                                               std::vector<Loot>& outLoot);
  // As evenly as the room allows. Gives what each got in all.
  static Amounts DistributeEvenlyToVaryingSizedBuckets(const Amounts& bucketSizes, const Loot& itemsToDistribute,
                                                       std::vector<Loot>& outLoot);
  static std::int64_t GetAvailableBucketCount(const Amounts& remainingSpacePerBucket);  // that have room left
};

}  // namespace WorldShared
