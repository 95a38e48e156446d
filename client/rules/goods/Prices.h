#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/rules/PlayerFacts.h"

struct Item;
namespace RushCost {
enum class RushCostType;
}

// What time, items and shortfalls cost a player in premium currency, at a moment in milliseconds.
struct Prices {
  using Redeemers = std::vector<RedeemerObject>;
  static constexpr std::int32_t kNoPrice = std::numeric_limits<std::int32_t>::max();  // it cannot be bought

  // Finishing a timer at once. The last seconds of some are free, but no part of a longer time is.
  static std::int32_t OfSpeedup(std::int32_t seconds, RushCost::RushCostType type, const PlayerFacts& player,
                                std::int64_t now);
  static std::int32_t FreeSeconds(RushCost::RushCostType type, const PlayerFacts& player, std::int64_t now);

  // So many of an item; throws for what is none. The price of some rises with each purchase until the day is over, and
  // does not depend on how many they are.
  static std::int32_t OfItem(std::string_view itemId, float count, const PlayerFacts& player, std::int64_t now);
  static std::int32_t WithPurchases(const Item& item, std::int32_t price, const PlayerFacts& player, std::int64_t now);
  static std::string_view GroupOf(std::string_view itemId);  // of those that become dearer together; mostly none
  static std::int32_t CountToday(std::string_view group, const PlayerFacts& player, std::int64_t now);  // were bought
  static std::int32_t OfAll(const Redeemers& spends, const PlayerFacts& player, std::int64_t now);

  // Of a list of costs, what the player has, and what he lacks. Lines for one thing are joined.
  static Redeemers Affordable(const Redeemers& spends, const PlayerFacts& player);
  static Redeemers Deficit(const Redeemers& spends, const PlayerFacts& player);
  static bool IsForSale(const Redeemers& spends);  // all of it
  // What he has, and the price of what he lacks.
  static Redeemers WithDeficitBought(const Redeemers& spends, const PlayerFacts& player, std::int64_t now);
};
