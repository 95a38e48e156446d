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

// What time, items and shortfalls cost in premium currency, by what the player has now. Main thread.
struct LocalGameExchange {
  using Redeemers = std::vector<RedeemerObject>;
  static constexpr std::int32_t kNoPrice = std::numeric_limits<std::int32_t>::max();  // it cannot be bought

  // ---- Finishing a timer at once. The last seconds of some are free, but no part of a longer time is.
  static std::int32_t HCCostForSpeedup(std::int32_t duration, RushCost::RushCostType rushCostType);
  static std::int32_t HCCostForSpeedupMS(std::int64_t durationMS);                    // of any timer
  static void AssignRushValues(RushCost::RushCostType type, std::int32_t& freeTime);  // the seconds that are free
  static std::int32_t FreeBuildingRushCostTimeSeconds();
  static std::int32_t FreeCommanderRecoveryTimeSeconds();

  // ---- Items. These throw for what is none.
  static std::int32_t HCCostForItem(std::string_view reqId, float itemCount);
  // The price of some items rises with each purchase until the day is over, and does not depend on how many they are.
  static std::int32_t AdjustEscalationCost(const Item& item, std::int32_t cost);
  static std::int32_t HCCostForSpends(const Redeemers& spends);

  // ---- Lists of costs, as the player can pay them. Lines for one thing are joined.
  static Redeemers CreateAffordableSpends(const Redeemers& spends);
  static Redeemers CreateDeficitSpends(const Redeemers& spends);
  static std::int32_t HCCostForDeficit(const Redeemers& spends) { return HCCostForSpends(CreateDeficitSpends(spends)); }
  static Redeemers CreateAffordableSpendsWithHCDeficit(const Redeemers& spends);
};
