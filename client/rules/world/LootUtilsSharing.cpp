// How stolen loot is shared among thieves.
#include <algorithm>
#include <array>
#include <limits>
#include <numeric>
#include <stdexcept>

#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/CommonUtils.h"
#include "client/rules/world/LootUtils.h"
#include "client/rules/world/WSLogger.h"
#include "engine/core/Random.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

namespace WorldShared {
namespace {

using Loot = LootUtils::Loot;
using Amounts = LootUtils::Amounts;

// Assigns each entry of the loot to the first element of `filters` whose filter matches it. Entries without a match are
// left out.
template <class Group>
std::vector<Loot> GroupByFilter(const std::vector<Group>& filters, const Loot& loot) {
  // The result runs parallel to `filters`: list i belongs to filter i and stays empty if nothing
  // fell to it. An entry that fits several filters goes to the earliest, so a broad filter placed
  // first leaves nothing for the ones after it.
  std::vector<Loot> sorted(filters.size());
  for (const RedeemerObject& entry : loot) {
    const auto takesEntry = [&](const Group& group) { return LootUtils::DoesFilterMatch(entry, group.filter); };
    const auto found = std::ranges::find_if(filters, takesEntry);
    if (found != filters.end()) sorted[found - filters.begin()].push_back(entry);
  }
  return sorted;
}

// Adds to `out` what each thief got. `amounts` is indexed by thief and by entry of `loot`.
void AppendAmounts(const Loot& loot, const std::vector<Amounts>& amounts, std::vector<Loot>& out) {
  // Only type, data and source are read from `loot`, so callers may pass a list whose quantities
  // they have already reduced. `amounts` needs a row for each thief in `out`.
  for (std::size_t thief = 0; thief < out.size(); ++thief) {
    for (std::size_t i = 0; i < loot.size(); ++i) {
      if (amounts[thief][i] <= 0) continue;
      out[thief].push_back({loot[i].type, loot[i].data, amounts[thief][i], {}, loot[i].source});
    }
  }
}

// Returns the number of positive amounts, and the smallest of these amounts.
std::pair<std::int64_t, std::int64_t> CountLeft(const Amounts& amounts) {
  std::int64_t count = 0;
  // Stays at the maximum if no amount is positive, so callers must check the count before they use
  // it.
  std::int64_t smallestAmount = std::numeric_limits<std::int64_t>::max();
  for (const std::int64_t amount : amounts) {
    if (amount <= 0) continue;
    ++count;
    smallestAmount = std::min(smallestAmount, amount);
  }
  return {count, smallestAmount};
}

}  // namespace

std::vector<Loot> LootUtils::GetLootByCategory(const Loot& availableLoot,
                                               const std::vector<LootSteal::StealableCategory>& stealableCategories) {
  return GroupByFilter(stealableCategories, availableLoot);
}

std::vector<Loot> LootUtils::GetLootByPhase(const Loot& availableLoot, const std::vector<LootSteal::Phase>& phases) {
  return GroupByFilter(phases, availableLoot);
}

Table<Loot> LootUtils::GroupLootBySource(const Loot& lootToGroup) {
  Table<Loot> groups;
  for (const RedeemerObject& entry : lootToGroup) {
    // Entries without a source join no group, so a phase that groups by source never hands them
    // out.
    if (!entry.source.empty()) groups[entry.source].push_back(entry);
  }
  return groups;
}

bool LootUtils::DoesFilterMatch(const RedeemerObject& redeem, const LootSteal::Filter& filter) {
  return DoesTypeMatch(redeem, filter) && DoesDataMatch(redeem, filter) && DoRequiredAttributesMatch(redeem, filter) &&
         DoesSourceMatch(redeem, filter);
}

bool LootUtils::DoesTypeMatch(const RedeemerObject& redeem, const LootSteal::Filter& filter) {
  return filter.redeemerType.empty() || filter.redeemerType == redeem.type;
}

bool LootUtils::DoesDataMatch(const RedeemerObject& redeem, const LootSteal::Filter& filter) {
  return filter.redeemerData.empty() || filter.redeemerData == redeem.data;
}

bool LootUtils::DoRequiredAttributesMatch(const RedeemerObject& redeem, const LootSteal::Filter& filter) {
  if (filter.validAttributes.empty()) return true;
  const Item* item = WorldRulesFacade::Instance().GetItemConfig(redeem.data);
  // One common attribute is enough: wood with "raw" and "fuel" passes a filter for "fuel" or
  // "gold". A redeem without an item config fails as soon as attributes are asked for.
  return item && std::ranges::find_first_of(item->attributes, filter.validAttributes) != item->attributes.end();
}

bool LootUtils::DoesSourceMatch(const RedeemerObject& redeem, const LootSteal::Filter& filter) {
  return engine::ContainsText(redeem.source, filter.sourceContains);
}

LootUtils::Loot LootUtils::CalcStolenLootRedeems(const Loot& availableLoot, std::int64_t lootSteal,
                                                 const std::vector<LootSteal::StealableCategory>& stealableCategories) {
  return CalcStolenLootRedeems(availableLoot, Amounts{lootSteal}, stealableCategories).front();
}

// Goes through the categories and their phases in configured order and appends to one list per
// thief, indexed like `lootStealPerThief`. Grouping copies the entries, so the random strategy can
// shuffle and reduce its lists without touching `availableLoot`.
std::vector<LootUtils::Loot> LootUtils::CalcStolenLootRedeems(
    const Loot& availableLoot, const Amounts& lootStealPerThief,
    const std::vector<LootSteal::StealableCategory>& stealableCategories) {
  std::vector<Loot> lootPerThief(lootStealPerThief.size());
  const Generator rng = [](int last) { return engine::random::Range(0, last + 1); };
  const std::vector<Loot> byCategory = GetLootByCategory(availableLoot, stealableCategories);
  for (std::size_t i = 0; i < byCategory.size(); ++i) {
    if (byCategory[i].empty()) continue;
    const LootSteal::StealableCategory& category = stealableCategories[i];
    // Made anew for each category, so room left unused in one is not carried over to the next.
    Amounts room;
    for (const std::int64_t lootSteal : lootStealPerThief) room.push_back(category.GetInterpolatedLootSteal(lootSteal));
    std::vector<Loot> byPhase = GetLootByPhase(byCategory[i], category.phases);
    for (std::size_t j = 0; j < byPhase.size(); ++j) {
      const LootSteal::Phase& phase = category.phases[j];
      if (!phase.groupBySource) {
        DistributeFromGroup(phase, room, byPhase[j], lootPerThief, rng);
        continue;
      }
      // The groups draw on the same room one after the other. With room for 20 and 18 units in the
      // first group, the second can give only 2.
      for (auto& [source, loot] : GroupLootBySource(byPhase[j])) {
        DistributeFromGroup(phase, room, loot, lootPerThief, rng);
      }
    }
  }
  return lootPerThief;
}

// Each strategy subtracts what it hands out from `bucketSizes`, so the next call sees only the
// remaining room. Only RandomToMax uses `rng` and changes `lootForPhase`.
void LootUtils::DistributeFromGroup(const LootSteal::Phase& phaseConfig, Amounts& bucketSizes, Loot& lootForPhase,
                                    std::vector<Loot>& lootPerThief, const Generator& rng) {
  using enum LootSteal::DistributionStrategy;
  switch (phaseConfig.distribution) {
    case Fixed: return DistributeFixedLootRedeems(bucketSizes, lootForPhase, lootPerThief);
    case SplitByRarity: return DistributeSplitByRarityLootRedeems(bucketSizes, lootForPhase, lootPerThief);
    case RandomToMax: return DistributeRandomToMaxLootRedeems(bucketSizes, lootForPhase, lootPerThief, rng);
  }
}

// Counts units and ignores steal weights. With room {4, 3, 3}, 9 wood and then 9 ideas, each thief
// gets 3 wood, which leaves {1, 0, 0}, so the first thief gets one idea.
void LootUtils::DistributeFixedLootRedeems(Amounts& ioBucketSizes, const Loot& toDistribute,
                                           std::vector<Loot>& outLoot) {
  for (const RedeemerObject& entry : toDistribute) {
    // Passing one entry at a time gives earlier entries priority. The whole list in one call would
    // hand out its entries in turns.
    const Amounts handedOut = DistributeEvenlyToVaryingSizedBuckets(ioBucketSizes, {entry}, outLoot);
    for (std::size_t i = 0; i < handedOut.size(); ++i) ioBucketSizes[i] -= handedOut[i];
  }
}

// Splits each thief's room among the rarities present, then divides each rarity evenly by units.
// With room 100, 2 crowns of weight 10 and 100 wood of weight 1, each rank has 50. The crowns use
// 20, and the other 30 go to the wood, which gets 80.
void LootUtils::DistributeSplitByRarityLootRedeems(Amounts& ioBucketSizes, const Loot& toDistribute,
                                                   std::vector<Loot>& outLoot) {
  struct Rank {
    Loot loot;
    float weight = 1;  // largest weight of its items
  };
  std::array<Rank, static_cast<std::size_t>(ItemRarity::count)> ranks;
  for (const RedeemerObject& entry : toDistribute) {
    const Item* item = WorldRulesFacade::Instance().GetItemConfig(entry.data);
    if (!item) {
      Log::Write("Error Couldn't find ItemConfig for redeem: {0}", entry.ToString());
    } else if (item->stealWeight < 1) {
      Log::Write("Error: Can't distribute Item with no weight: {0}", entry.data);
    } else {
      // at() throws if the rarity lies outside the enum's range.
      Rank& rank = ranks.at(static_cast<std::size_t>(item->rarity));
      rank.loot.push_back(entry);
      rank.weight = std::max(rank.weight, static_cast<float>(item->stealWeight));
    }
  }
  const auto rankCount = std::ranges::count_if(ranks, [](const Rank& rank) { return !rank.loot.empty(); });
  // Also keeps the divisions below from dividing by zero.
  if (rankCount == 0) return;
  // The ranks share the available room equally. What a higher rank leaves unused goes on to the next one.
  Amounts share, left;
  for (const std::int64_t size : ioBucketSizes) {
    share.push_back(size / rankCount);
    // The remainder of the division goes to the first rank handled, so no room is lost to
    // rounding.
    left.push_back(size % rankCount);
  }
  for (auto rank = ranks.rbegin(); rank != ranks.rend(); ++rank) {
    if (rank->loot.empty()) continue;
    Amounts items;
    for (std::size_t i = 0; i < share.size(); ++i) {
      left[i] += share[i];
      // Converts room into a number of units, all priced at the heaviest weight of the rank. The
      // largest std::int64_t becomes 2^63 as a float, which no longer fits the integer type, hence
      // Saturate instead of a plain cast.
      items.push_back(engine::Saturate<std::int64_t>(static_cast<float>(left[i]) / rank->weight));
    }
    const Amounts handedOut = DistributeEvenlyToVaryingSizedBuckets(items, rank->loot, outLoot);
    for (std::size_t i = 0; i < handedOut.size(); ++i) {
      // Lighter items pay the rank's weight too: with room 8, 2 wood and 2 coal cost 2 each and
      // fill it.
      const auto cost = engine::Saturate<std::int64_t>(rank->weight * static_cast<float>(handedOut[i]));
      ioBucketSizes[i] -= cost;
      left[i] -= cost;
    }
  }
}

// Lets one thief take as much of an entry as fits and moves on only when that thief lacks room for
// a single unit. Afterwards `itemsToDistribute` is shuffled and its quantities hold what was not
// taken.
void LootUtils::DistributeRandomToMaxLootRedeems(Amounts& ioBucketSizes, Loot& itemsToDistribute,
                                                 std::vector<Loot>& outLoot, const Generator& rng) {
  const std::size_t thieves = ioBucketSizes.size();
  if (thieves == 0) return;
  // Must come before `amounts` is filled, because its columns follow the shuffled order.
  if (rng) CommonUtils::Shuffle(itemsToDistribute, [&](auto last) { return rng(static_cast<int>(last)); });
  std::vector<Amounts> amounts(thieves, Amounts(itemsToDistribute.size()));
  // Kept across entries and passes, so the search resumes at the thief who took last.
  std::size_t thief = 0;
  bool hasTaken = false;
  do {
    hasTaken = false;
    for (std::size_t i = 0; i < itemsToDistribute.size(); ++i) {
      RedeemerObject& entry = itemsToDistribute[i];
      const Item* item = WorldRulesFacade::Instance().GetItemConfig(entry.data);
      // The weight check also protects the division below from a weight of zero.
      if (entry.quantity < 1 || !item || item->stealWeight < 1) continue;
      // After a full unsuccessful round this is back at the thief it began with, and `count`
      // becomes 0. With room {25, 9, 40} and 7 crowns of weight 10, the first takes 2, the second
      // is passed over and the third takes 4. One crown remains.
      for (std::size_t tries = 0; tries < thieves && ioBucketSizes[thief] < item->stealWeight; ++tries) {
        thief = (thief + 1) % thieves;
      }
      const std::int64_t count = std::min(entry.quantity, ioBucketSizes[thief] / item->stealWeight);
      if (count < 1) continue;
      amounts[thief][i] += count;
      ioBucketSizes[thief] -= count * item->stealWeight;
      entry.quantity -= count;
      // A further pass runs only after something was taken, which costs at least 1 room, so the
      // loop ends.
      hasTaken = true;
    }
  } while (hasTaken);
  AppendAmounts(itemsToDistribute, amounts, outLoot);
}

std::int64_t LootUtils::GetAvailableBucketCount(const Amounts& remainingSpacePerBucket) {
  return CountLeft(remainingSpacePerBucket).first;
}

// Hands out units in turns, entry by entry and thief by thief, until the items or the room run
// out. Returns the units each bucket received and leaves `bucketSizes` as it is, since the caller
// may count room in other units. Zero and negative sizes or quantities count as used up.
LootUtils::Amounts LootUtils::DistributeEvenlyToVaryingSizedBuckets(const Amounts& bucketSizes,
                                                                    const Loot& itemsToDistribute,
                                                                    std::vector<Loot>& outLoot) {
  // AppendAmounts goes by the length of `outLoot` and would read past `amounts` if it were longer.
  if (bucketSizes.size() != outLoot.size()) {
    throw std::runtime_error("buckSizes and outLoot must be of equal lengths!");
  }
  Amounts room = bucketSizes;
  Amounts items;
  for (const RedeemerObject& entry : itemsToDistribute) items.push_back(entry.quantity);
  std::vector<Amounts> amounts(room.size(), Amounts(items.size()));
  // For 9 units and room {10, 3} the first step is min(3 / 1, 9 / 2) = 3. That leaves 3 units and
  // room {7, 0}, and the second pass gives them to the first thief: 6 and 3.
  while (true) {
    const auto [itemKinds, smallestItemCount] = CountLeft(items);
    const auto [thieves, smallestRoom] = CountLeft(room);
    if (itemKinds == 0 || thieves == 0) break;
    // Combines as many rounds as fit, instead of handing out one unit at a time.
    const std::int64_t step =
        std::max<std::int64_t>(1, std::min(smallestRoom / itemKinds, smallestItemCount / thieves));
    // A step above 1 fits every entry and thief of the pass. The checks inside matter when the
    // step is 1 and items or room run out midway.
    for (std::size_t i = 0; i < items.size(); ++i) {
      for (std::size_t thief = 0; thief < room.size() && items[i] > 0; ++thief) {
        if (room[thief] <= 0) continue;
        amounts[thief][i] += step;
        items[i] -= step;
        room[thief] -= step;
      }
    }
  }
  AppendAmounts(itemsToDistribute, amounts, outLoot);
  Amounts handedOut;
  for (const Amounts& thiefAmounts : amounts)
    handedOut.push_back(std::accumulate(thiefAmounts.begin(), thiefAmounts.end(), std::int64_t{0}));
  return handedOut;
}

}  // namespace WorldShared
