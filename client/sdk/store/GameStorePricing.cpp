/*
 * Parses a store price and calculates what a number of units costs. The Buy, Sale and Gift
 * accessors go through PriceFor, which returns the parsed lines as they are or, if the price has a
 * curve, has ApplyCurve add up the units one by one. The result depends on the purchase count,
 * which GameStoreItem sets on its copies.
 */
#include "client/sdk/store/GameStorePricing.h"

#include <cmath>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/rewards/CurvesManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Saturate.h"

namespace Hux::Zentro {

GameStoreTag::GameStoreTag(const engine::Json& data)
    : Name(Dot::String("name", data)), Description(Dot::String("desc", data)), Colour(Dot::Colour("clr", data)) {}

std::string GameStoreTag::ToString() const {
  return fmt::format("{} - Description:{} Colour:({}, {}, {}, {})", Name, Description, Colour.r, Colour.g, Colour.b,
                     Colour.a);
}

GameStorePricing::GameStorePricing(const std::vector<GameStoreTag>& tags, const engine::Json& data)
    : VersionID(Dot::String("version_id", data)),
      SetID(Dot::String("si", data)),
      PricingID(Dot::String("pi", data)),
      Bonus(Dot::List<RedeemerItem>("u", data)),
      BonusOnly(Dot::Bool("bo", data)),
      Sell(Dot::List<RedeemerItem>("s", data)),
      CurveId(Dot::String("c", data)),
      ExpiryTime(Dot::Integer("x", data, -1)),
      _buy(Dot::List<RedeemerItem>("b", data)),
      _sale(Dot::List<RedeemerItem>("a", data)),
      _gift(Dot::List<RedeemerItem>("g", data)) {
  // Tags are copied in the order in which the price names them; names that `tags` lacks are
  // skipped.
  for (const std::string& name : Dot::StringList("t", data)) {
    if (const GameStoreTag* tag = engine::Find(tags, name, &GameStoreTag::Name)) Tags.push_back(*tag);
  }
}

engine::Json GameStorePricing::toHashTable() const {
  return engine::Json::Table({{"version_id", VersionID}, {"set_id", SetID}, {"pricing_id", PricingID}});
}

std::int32_t GameStorePricing::SecondsRemaining() const {
  return ExpiryTime < 1 ? -1 : ExpiryTime - static_cast<std::int32_t>(Time::Now());
}

std::string GameStorePricing::ToString() const {
  std::string gifts;
  for (const RedeemerItem& line : Gift()) gifts += (gifts.empty() ? "" : ",") + line.ToString();
  return fmt::format("{} - Expiry:{}, Gifts:[{}]", PricingID, ExpiryTime, gifts);
}

// A price without gift lines falls back to its sale lines, and without those to the normal price.
GameStorePricing::Lines GameStorePricing::GetGiftRedeemers(std::int32_t quantity) const {
  return PriceFor(!_gift.empty() ? _gift : !_sale.empty() ? _sale : _buy, quantity);
}

GameStorePricing::Lines GameStorePricing::PriceFor(const Lines& lines, std::int32_t quantity) const {
  if (CurveId.empty()) return lines;
  const auto* curves = Hub::Find<CurvesManager>();
  // A NaN at 0 marks an unknown curve. The factor is then 1, so a line of 5 costs 15 for three
  // units.
  const bool isKnown = curves && !std::isnan(curves->GetCurveValue("gamestore", CurveId, 0));
  if (!isKnown) engine::log::Error("The price {} follows the unknown curve {}", PricingID, CurveId);
  const auto valueAt = [&](float x) { return isKnown ? curves->GetCurveValue("gamestore", CurveId, x) : 1; };
  return ApplyCurve(lines, valueAt, _currentPurchasedAmount, quantity);
}

GameStorePricing::Lines GameStorePricing::ApplyCurve(const Lines& lines, const Function<float, float>& valueAt,
                                                     std::int32_t bought, std::int32_t quantity) {
  Lines priced;
  for (const RedeemerItem& line : lines) {
    double total = 0;
    for (std::int32_t unit = 0; unit < quantity; ++unit) {
      // Rounds up per unit, not per order: a line of 10 at factor 1.25 costs 13 each, so two units
      // cost 26 and not 25. The 64-bit sum keeps a large purchase count from overflowing.
      total += std::ceil(valueAt(static_cast<float>(std::int64_t{bought} + unit)) * static_cast<float>(line.Quantity));
    }
    // A total beyond the 32-bit range is capped instead of wrapping around.
    priced.emplace_back(line.Type, line.Data, engine::Saturate<std::int32_t>(total), line.Source);
  }
  return priced;
}

}  // namespace Hux::Zentro
