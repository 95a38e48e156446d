#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "engine/core/Json.h"
#include "engine/core/Math.h"

namespace Hux::Zentro {

// A label for prices, such as "new".
struct GameStoreTag {
  std::string Name, Description;
  engine::Color Colour;

  explicit GameStoreTag(const engine::Json& data);
  bool IsValid() const { return !Name.empty(); }
  std::string ToString() const;
};

// One of the prices of an item in the game store. Each purchase can make the next one more expensive.
struct GameStorePricing {
  using Lines = std::vector<RedeemerItem>;

  std::string VersionID, SetID, PricingID;  // identify the price in orders
  Lines Bonus;
  bool BonusOnly = false;
  Lines Sell;
  std::vector<GameStoreTag> Tags;
  std::string CurveId;
  std::int32_t ExpiryTime = -1;  // below 1: no expiry

  GameStorePricing() = default;
  GameStorePricing(const std::vector<GameStoreTag>& tags, const engine::Json& data);
  bool IsValid() const { return !SetID.empty() && !PricingID.empty(); }
  engine::Json toHashTable() const;  // the IDs that identify the price
  std::int32_t SecondsRemaining() const;
  std::string ToString() const;

  // Prices of the next `quantity` items (at least 1), considering earlier purchases. Without a curve, this is always
  // the price of a single item.
  Lines Buy() const { return GetBuyRedeemers(1); }
  Lines Sale() const { return GetSaleRedeemers(1); }
  Lines Gift() const { return GetGiftRedeemers(1); }
  Lines GetBuyRedeemers(std::int32_t quantity) const { return PriceFor(_buy, quantity); }
  Lines GetSaleRedeemers(std::int32_t quantity) const { return PriceFor(_sale, quantity); }
  Lines GetGiftRedeemers(std::int32_t quantity) const;
  void SetCurrentPurchaseAmount(std::int32_t amount) { _currentPurchasedAmount = amount; }

  // Calculates the prices above. The backend uses it, too. `valueAt` returns the curve's factor for a number of earlier
  // purchases.
  static Lines ApplyCurve(const Lines& lines, const Function<float, float>& valueAt, std::int32_t bought,
                          std::int32_t quantity);

 private:
  Lines PriceFor(const Lines& lines, std::int32_t quantity) const;

  Lines _buy, _sale, _gift;
  std::int32_t _currentPurchasedAmount = 0;
};

}  // namespace Hux::Zentro
