#pragma once

#include <cstdint>
#include <limits>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"

struct Item;
namespace RushCost {
enum class RushCostType;
}

// Prices of time, items and missing goods in premium currency, for the local player at this moment. Main thread.
struct LocalGameExchange {
  using Redeemers = std::vector<RedeemerObject>;
  static constexpr std::int32_t kNoPrice = std::numeric_limits<std::int32_t>::max();  // price of what cannot be bought

  // ---- Finishing a timer immediately
  // Returns the price for `duration` seconds. Some timers are free in their last seconds, but longer times cost the
  // full price.
  static std::int32_t HCCostForSpeedup(std::int32_t duration, RushCost::RushCostType rushCostType);
  static std::int32_t HCCostForSpeedupMS(std::int64_t durationMS);                    // uses the type Default
  static void AssignRushValues(RushCost::RushCostType type, std::int32_t& freeTime);  // outputs the free seconds
  static std::int32_t FreeBuildingRushCostTimeSeconds();
  static std::int32_t FreeCommanderRecoveryTimeSeconds();

  // ---- Items
  static std::int32_t HCCostForItem(std::string_view reqId, float itemCount);  // throws if the item is unknown
  // Returns `cost`, except for items that get more expensive with each purchase until the end of the day. Their price
  // is in the rules, and does not depend on the amount.
  static std::int32_t AdjustEscalationCost(const Item& item, std::int32_t cost);
  static std::int32_t HCCostForSpends(const Redeemers& spends);  // throws if an item is unknown

  // ---- Costs, split by what the player can afford
  // Returns the part that the player can pay. Merges entries for the same item.
  static Redeemers CreateAffordableSpends(const Redeemers& spends);
  // Returns the part that the player lacks. Merges entries for the same item.
  static Redeemers CreateDeficitSpends(const Redeemers& spends);
  static std::int32_t HCCostForDeficit(const Redeemers& spends) { return HCCostForSpends(CreateDeficitSpends(spends)); }
  // Returns the part that the player can pay, plus the premium price of the rest.
  static Redeemers CreateAffordableSpendsWithHCDeficit(const Redeemers& spends);
};
