#pragma once

#include <cstdint>
#include <limits>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/rules/PlayerFacts.h"

struct Item;
namespace RushCost {
enum class RushCostType;
}

// Prices in premium currency for skipped time, items and missing goods. `now` is in milliseconds.
struct Prices {
  using Redeemers = std::vector<RedeemerObject>;
  static constexpr std::int32_t kNoPrice = std::numeric_limits<std::int32_t>::max();  // for what cannot be bought

  // Returns the price of finishing a timer immediately. Some timers are free in their last seconds; before that, the
  // whole remaining time is charged.
  static std::int32_t OfSpeedup(std::int32_t seconds, RushCost::RushCostType type, const PlayerFacts& player,
                                std::int64_t now);
  static std::int32_t FreeSeconds(RushCost::RushCostType type, const PlayerFacts& player, std::int64_t now);

  // Returns the price of `count` of an item; throws if there is no such item. Some prices rise with each purchase until
  // the end of the day, and do not depend on `count`.
  static std::int32_t OfItem(std::string_view itemId, float count, const PlayerFacts& player, std::int64_t now);
  // Returns the next price if the item's price rises with each purchase; otherwise `price`.
  static std::int32_t EscalatedPrice(const Item& item, std::int32_t price, const PlayerFacts& player, std::int64_t now);
  static std::string_view EscalationGroup(std::string_view itemId);  // group whose prices rise together; usually empty
  static std::int32_t CountPurchasesToday(std::string_view group, const PlayerFacts& player, std::int64_t now);
  static std::int32_t OfAll(const Redeemers& spends, const PlayerFacts& player, std::int64_t now);

  // Returns the part of the costs that the player has. Merges entries for the same good.
  static Redeemers Affordable(const Redeemers& spends, const PlayerFacts& player);
  // Returns the part of the costs that the player lacks. Merges entries for the same good.
  static Redeemers Deficit(const Redeemers& spends, const PlayerFacts& player);
  static bool IsForSale(const Redeemers& spends);  // whether all of `spends` can be bought
  // Returns the part of the costs that the player has, plus the premium price of the rest.
  static Redeemers WithDeficitBought(const Redeemers& spends, const PlayerFacts& player, std::int64_t now);
};
