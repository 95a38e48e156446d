/*
 * Computes premium prices from the balance data. A speedup is free within the free seconds, and
 * otherwise its price is interpolated on the cost curve of its timer type. An item costs its value
 * times the count, unless it belongs to an escalation group, where today's purchases select the
 * price. Missing goods are priced by splitting the costs into an owned and a lacking part and
 * adding up the item prices of the latter.
 */
#include "client/rules/goods/Prices.h"

#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <stdexcept>

#include "client/core/runtime/Time.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/GameData.h"
#include "client/rules/goods/BuffRules.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Saturate.h"

using RushCost::RushCostType;

namespace {

// A price beyond the 32-bit range becomes the maximum, which equals kNoPrice.
std::int32_t ToInteger(double price) { return engine::Saturate<std::int32_t>(price); }

// Interpolates between the tiers around the duration; there is no price beyond the last tier.
std::int32_t PriceOnCurve(const std::vector<RushCost::CostTier>& tiers, std::int32_t duration) {
  // Expects tiers in ascending order of `t`. With tiers of 60 s for 10 and 120 s for 30, 90 s
  // gives a fraction of 0.5 and a price of 20, while 5 s costs the full 10 of the first tier. The
  // tier before the match has a smaller `t` than the duration, so the divisor below is above 0.
  const auto tier = std::ranges::find_if(tiers, [&](const auto& each) { return each.t >= duration; });
  if (tier == tiers.end()) return Prices::kNoPrice;
  if (tier == tiers.begin()) return tier->cost;
  const RushCost::CostTier& tierBefore = *std::prev(tier);
  const float fraction = static_cast<float>(duration - tierBefore.t) / static_cast<float>(tier->t - tierBefore.t);
  const float price = fraction * static_cast<float>(tier->cost) + (1 - fraction) * static_cast<float>(tierBefore.cost);
  return ToInteger(std::nearbyint(double{price}));  // rounds halves to even
}

// Returns true only the first time for each type: screens ask every frame for a price that the data lack, and one log
// entry is enough. Can be called on any thread.
bool IsFirstReport(RushCostType type) {
  static std::atomic<unsigned> reportedTypes = 0;
  const unsigned bit = 1u << static_cast<unsigned>(type);
  // fetch_or returns the bits from before the call, so only one of several simultaneous callers
  // sees its bit unset. The type's value must be less than the number of bits in `unsigned`.
  return !(reportedTypes.fetch_or(bit) & bit);
}

bool IsSameDay(std::int64_t timestamp, std::int64_t other, std::int32_t timezone) {
  // All three values are in seconds. With a timezone of 3600, second 82,799 belongs to day 0 and
  // second 82,800 to day 1.
  return (timestamp + timezone) / Hux::Time::kSecondsPerDay == (other + timezone) / Hux::Time::kSecondsPerDay;
}

// `quantity` receives the wanted and the owned amount of a good and returns how much to list; 0 or less omits it.
template <class Quantity>
Prices::Redeemers SelectQuantities(const Prices::Redeemers& spends, const PlayerFacts& player, Quantity quantity) {
  Prices::Redeemers parts;
  // Merging comes first because each entry is compared with everything the player owns. Two
  // entries of 60 with 100 owned must give 100 affordable and 20 lacking; separately they would
  // give 120 and nothing.
  for (const RedeemerObject& spend : RedeemerObject::Flatten(spends)) {
    const std::int64_t count = quantity(spend.quantity, player.CountOf(spend.data));
    if (count <= 0) continue;
    parts.push_back({.type = spend.type, .data = spend.data, .quantity = count});
  }
  return parts;
}

}  // namespace

std::int32_t Prices::FreeSeconds(RushCostType type, const PlayerFacts& player, std::int64_t now) {
  // Gate and recovery timers have no free seconds in the balance data. Their buffs supply the
  // entire number, hence the value 1.
  if (type == RushCostType::Gate) return BuffRules::GetBuffAmount(player, "free_gate_duration", 1, now);
  if (type == RushCostType::CommanderRecovery) {
    return BuffRules::GetBuffAmount(player, "free_healing_duration", 1, now);
  }
  if (type != RushCostType::Building) return 0;
  const std::int32_t seconds = BalanceDataFacade::Instance().Section(&BalanceData::rush_costs).FreeRushSecondsBuilding;
  // Starting with 0.0 makes this a sum of doubles, which cannot overflow.
  return ToInteger(0.0 + seconds + BuffRules::GetBuffAmount(player, "free_build_duration", seconds, now));
}

std::int32_t Prices::OfSpeedup(std::int32_t seconds, RushCostType type, const PlayerFacts& player, std::int64_t now) {
  // With 300 free seconds, 300 s cost nothing and 301 s are charged as 301, not as 1.
  if (FreeSeconds(type, player, now) >= seconds) return 0;
  const auto& curves = BalanceDataFacade::Instance().Section(&BalanceData::rush_costs).CostCurves;
  const auto* curve = engine::FindByKey(curves, type);
  const std::string_view name = engine::EnumName(type);
  if (!curve) {
    if (IsFirstReport(type)) engine::log::Error("[ERROR]: Specified CostTierType[{}] Does not exist in Data", name);
    return kNoPrice;
  }
  const std::int32_t price = PriceOnCurve(*curve, seconds);
  // IsFirstReport marks the type as reported, so it has to come after the price check. A missing
  // curve and a missing tier share that mark.
  if (price == kNoPrice && IsFirstReport(type)) {
    engine::log::Error("[ERROR]: HCCostForSpeedup cost not found on curve rushCostType={} duration={}", name, seconds);
  }
  return price;
}

std::int32_t Prices::OfItem(std::string_view itemId, float count, const PlayerFacts& player, std::int64_t now) {
  const Item* item = WorldRulesFacade::Instance().GetItemConfig(itemId);
  if (!item) throw std::invalid_argument(fmt::format("The unknown item \"{}\" cannot be bought", itemId));
  // Rounds up once for the whole amount: 10 items at 0.25 cost 3, not 10.
  return EscalatedPrice(*item, ToInteger(std::ceil(item->calculatedValue * count)), player, now);
}

std::int32_t Prices::EscalatedPrice(const Item& item, std::int32_t price, const PlayerFacts& player, std::int64_t now) {
  const std::string_view group = EscalationGroup(item.id);
  if (group.empty()) return price;
  const auto& costs = BalanceDataFacade::Instance().Section(&BalanceData::escalating_costs).entries.At(group).costs;
  if (costs.empty()) return kNoPrice;
  // The last cost applies to all further purchases: with costs of 10, 20 and 40, the third and the
  // fourth purchase both cost 40. The cast relies on a count that is never negative.
  return costs[std::min(static_cast<std::size_t>(CountPurchasesToday(group, player, now)), costs.size() - 1)];
}

std::string_view Prices::EscalationGroup(std::string_view itemId) {
  for (const auto& [group, entry] : BalanceDataFacade::Instance().Section(&BalanceData::escalating_costs).entries) {
    if (engine::Contains(entry.items, itemId)) return group;
  }
  return {};
}

std::int32_t Prices::CountPurchasesToday(std::string_view group, const PlayerFacts& player, std::int64_t now) {
  const PlayerFacts::Purchases bought = player.PurchasesOf(group);
  // The stored count belongs to the day of the last purchase, so on another day it no longer
  // applies.
  return IsSameDay(now / 1000, bought.last, player.Timezone()) ? std::max(bought.count, 0) : 0;
}

std::int32_t Prices::OfAll(const Redeemers& spends, const PlayerFacts& player, std::int64_t now) {
  // Several kNoPrice entries exceed 32 bits; the double holds their sum, and ToInteger turns it
  // back into kNoPrice.
  double sum = 0;
  for (const RedeemerObject& spend : spends) {
    sum += OfItem(spend.data, static_cast<float>(spend.quantity), player, now);
  }
  return ToInteger(sum);
}

Prices::Redeemers Prices::Affordable(const Redeemers& spends, const PlayerFacts& player) {
  return SelectQuantities(spends, player,
                          [](std::int64_t wanted, std::int64_t owned) { return std::min(wanted, owned); });
}

Prices::Redeemers Prices::Deficit(const Redeemers& spends, const PlayerFacts& player) {
  // Negative if the player has more than enough, which SelectQuantities omits.
  return SelectQuantities(spends, player, [](std::int64_t wanted, std::int64_t owned) { return wanted - owned; });
}

// True for an empty list and false if an item is unknown. OfItem does not look at `isBuyable`, so
// this needs a separate check.
bool Prices::IsForSale(const Redeemers& spends) {
  return std::ranges::all_of(spends, [](const RedeemerObject& spend) {
    const Item* item = WorldRulesFacade::Instance().GetItemConfig(spend.data);
    return item && item->isBuyable;
  });
}

Prices::Redeemers Prices::WithDeficitBought(const Redeemers& spends, const PlayerFacts& player, std::int64_t now) {
  Redeemers payable = Affordable(spends, player);
  const std::int32_t price = OfAll(Deficit(spends, player), player, now);
  if (price > 0) {
    // Added as an entry of its own, so the result can list "hc" twice if the costs already contain
    // it.
    payable.push_back({.type = "res", .data = "hc", .quantity = price});
  }
  return payable;
}
