#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "engine/core/Json.h"
#include "engine/core/Math.h"

namespace Hux::Zentro {

// A word that prices bear, such as "new".
struct GameStoreTag {
  std::string Name, Description;
  engine::Color Colour;

  explicit GameStoreTag(const engine::Json& data);
  bool IsValid() const { return !Name.empty(); }
};

// One of the prices of a thing that the game store sells. Each purchase may make the next one dearer.
struct GameStorePricing {
  using Lines = std::vector<RedeemerItem>;

  std::string VersionID, SetID, PricingID;  // by which orders name it
  Lines Bonus;
  bool BonusOnly = false;
  Lines Sell;
  std::vector<GameStoreTag> Tags;
  std::string CurveId;
  std::int32_t ExpiryTime = -1;  // below 1: it does not end

  GameStorePricing() = default;
  GameStorePricing(const std::vector<GameStoreTag>& tags, const engine::Json& data);
  bool IsValid() const { return !SetID.empty() && !PricingID.empty(); }
  engine::Json toHashTable() const;  // its identity
  std::int32_t SecondsRemaining() const;

  // For so many more than the player has bought already; 1 or more.
  Lines Buy() const { return GetBuyRedeemers(1); }
  Lines Sale() const { return GetSaleRedeemers(1); }
  Lines Gift() const { return GetGiftRedeemers(1); }
  Lines GetBuyRedeemers(std::int32_t quantity) const { return Priced(_buy, quantity); }
  Lines GetSaleRedeemers(std::int32_t quantity) const { return Priced(_sale, quantity); }
  Lines GetGiftRedeemers(std::int32_t quantity) const;
  void SetCurrentPurchaseAmount(std::int32_t amount) { _currentPurchasedAmount = amount; }

  // The rule behind these, which the backend follows too: `valueAt` is the curve, by how many were bought before.
  static Lines WithCurve(const Lines& lines, const Function<float, float>& valueAt, std::int32_t bought,
                         std::int32_t quantity);

 private:
  Lines Priced(const Lines& lines, std::int32_t quantity) const;

  Lines _buy, _sale, _gift;
  std::int32_t _currentPurchasedAmount = 0;
};

}  // namespace Hux::Zentro
