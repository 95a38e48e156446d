/*
 * Builds an offer from a backend table and answers whether this player can buy it, what it costs
 * and contains, how long it lasts and whether it may pop up. The type picks the source of the
 * answers: payouts and game store items are looked up by ID or name on each call, so they can
 * change or be missing between calls, while direct offers carry their own lists. Popup counters
 * are not part of the object. They live in the device preferences under the offer's name, so
 * objects with the same name share them.
 */
#include "client/sdk/store/Offer.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "client/core/data/Dot.h"
#include "client/core/data/Uri.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/store/GameStoreManager.h"
#include "client/sdk/store/iap/Item.h"
#include "client/sdk/store/OffersManager.h"
#include "client/sdk/store/PaymentsManager.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"

namespace Hux::Zentro {

// What the key "item_cost" holds depends on the type.
Offer::Offer(const engine::Json& table)
    : OfferName(Dot::String("item_name", table)),
      OfferExpireTime(Dot::Integer("exp", table, -1)),
      OfferType(Dot::String("item_category", table)),
      OfferTitle(Dot::String("item_title", table)),
      OfferTitleSub(Dot::String("item_title_sub", table)),
      OfferDesc(Dot::String("item_desc", table)),
      Locations(Dot::StringList("locations", table)),
      Triggers(Dot::StringList("triggers", table)),
      Tags(Dot::StringList("tags", table)),
      FeaturedItems(Dot::List<RedeemerItem>("featured", table)),
      Priority(Dot::Integer("priority", table, 9999)),
      mPurchased(Dot::Bool("purchased", table)),
      mPurchaseCount(Dot::Integer("purchaseCount", table)),
      mTotalPurchaseCount(Dot::Integer("totalPurchaseCount", table)),
      mViews(Dot::Integer("viewsPerOccurrence", table, 1)),
      mOccurrences(Dot::Integer("occurrencesPerActivation", table, 1)),
      mOccurrenceDelay(Dot::Integer("delaysBetweenOccurrences", table)),
      mMaxActivations(Dot::Integer("maxact", table, 1)),
      mMaxBuysPerActivation(Dot::Integer("maxBuysPerActivation", table, 1)),
      mMaxTotalBuys(Dot::Integer("maxbuys", table, 1)),
      SubscriptionPeriod(Dot::String("subperiod", table)),
      Faction(Dot::String("faction", table)),
      Layout(Dot::String("layout", table)),
      DirectSaleExpireTime(-1),
      _imageBanner(ReadPicture(table, "item_banner", "item_banners3")),
      _imageSmall(ReadPicture(table, "item_sm_img", "item_sm_imgs3")),
      _imageIcon(ReadPicture(table, "item_icon_img", "item_icon_imgs3")),
      _imageBanner2(ReadPicture(table, "item_banner2", "item_banner2s3")),
      _imageSmall2(ReadPicture(table, "item_sm_img2", "item_sm_img2s3")) {
  // A table without "exp" gives OfferExpireTime -1, which HasExpired() treats as over; only 0
  // means no end. The Direct lists stay empty for other types, and Cost() and OfferedItems() rely
  // on that.
  if (!IsDirectOffer()) {
    if (OfferType == "Gamestore") _offerCost = Dot::String("item_cost", table);
    _payoutId = Dot::String("item_payoutId", table);
    return;
  }
  DirectRedeemers = Dot::List<RedeemerItem>("item_purchase_redeemer", table);
  DirectCost = Dot::List<RedeemerItem>("item_cost", table);
  DirectSale = Dot::List<RedeemerItem>("item_sale", table);
  DirectSaleDesc = Dot::String("item_saleDesc", table);
  DirectSaleExpireTime = Dot::Integer("sale_exp", table, -1);
}

// ---- Availability

bool Offer::Purchased() const {
  // Any one of the three is enough. With a limit of 3 per activation, the third purchase makes
  // this true, and a limit of 0 does so from the start.
  return mPurchased || mPurchaseCount >= mMaxBuysPerActivation || mTotalPurchaseCount >= mMaxTotalBuys;
}

bool Offer::IsActive() const { return !Purchased() && !HasExpired(); }

bool Offer::IsValid() const {
  if (OfferName.empty() || !IsActive()) return false;
  const Hub* hub = Hub::Instance();
  const User* user = hub ? hub->LoginManager->LocalUser() : nullptr;
  // An offer for real money is not valid until its payout is known, so it stays hidden while the
  // prices are being fetched.
  if (!user || (OfferType == "IAP" && !IAPCost())) return false;
  return Faction.empty() || Faction == "All" || Faction == user->Faction;
}

// Clamped, because the count may exceed a limit: 5 purchases with a limit of 3 give 0, not -2.
std::int32_t Offer::GetTotalPurchasesLeft() const { return std::max(0, mMaxTotalBuys - mTotalPurchaseCount); }

// ---- Goods and costs

std::shared_ptr<const IAP::Item> Offer::IAPCost() const {
  // A negative ID means that there is no payout, so the lookup is skipped. The result must be
  // checked for null on each use.
  const auto* payments = OfferType == "IAP" && PayoutId() >= 0 ? Hub::Find<PaymentsManager>() : nullptr;
  return payments ? payments->GetPayoutItem(PayoutId()) : nullptr;
}

// Text that can't be read as a number also gives -1, the value that PayoutIdsOf() in the manager
// drops.
std::int32_t Offer::PayoutId() const { return engine::TextToInteger(_payoutId).value_or(-1); }

// Null covers three cases alike: no name, no store component, and a name that the store doesn't
// know.
static GameStoreItemPtr GamestoreItem(const std::string& name) {
  const auto* store = name.empty() ? nullptr : Hub::Find<GameStoreManager>();
  return store ? store->GetItem(name) : nullptr;
}

std::vector<GameStorePricing> Offer::GamestorePricing() const {
  const GameStoreItemPtr item = GamestoreItem(_offerCost);
  return item ? item->Pricings() : std::vector<GameStorePricing>();
}

Offer::Items Offer::OfferedItems() const {
  // The game store item takes precedence, then the payout, then the direct goods. An offer for
  // real money without a payout falls through to DirectRedeemers, which is empty for it.
  if (const GameStoreItemPtr item = GamestoreItem(_offerCost)) return item->Redeemers;
  const auto payout = IAPCost();
  if (!payout) return DirectRedeemers;
  Items items;
  // Base value and bonus become one entry: 100 and 20 are shown as 120. A payout without currency
  // gets no such entry, just its other goods.
  const std::int32_t pearls = payout->value + payout->bonusCurrency;
  if (pearls > 0) items.emplace_back("res", "hc", pearls);
  items.insert(items.end(), payout->redeemers.begin(), payout->redeemers.end());
  return items;
}

Offer::Items Offer::Cost() const { return OnSale() ? DirectSale : DirectCost; }

// A direct offer without a sale price is never on sale, because its goods would be free.
bool Offer::OnSale() const {
  // A sale for real money needs both a percentage and an old price. An absent text and an empty
  // one count the same.
  if (const auto payout = IAPCost()) {
    return !payout->GetPercentOff().value_or("").empty() && !payout->GetSlashedCost().value_or("").empty();
  }
  // For offers for real money this is no error: they lack their payout while the prices are fetched.
  if (!IsDirectOffer() && OfferType != "IAP" && !std::exchange(_hasLoggedNoPayout, true)) {
    // The exchange stands last in the condition, so the flag is set only when this message is
    // really written.
    engine::log::Error("OnSale IAPCost == null");
  }
  // This also ends the question for types other than "Direct", whose sale list is never filled.
  if (DirectSale.empty()) return false;
  // With an end time the sale stops exactly then: an end of 1000 is on sale at 999 and not at
  // 1000. Without one, the description decides.
  return DirectSaleExpireTime > 0 ? Time::Now() < DirectSaleExpireTime : !DirectSaleDesc.empty();
}

std::optional<std::string> Offer::GetPercentOff() const {
  if (const auto payout = IAPCost()) return payout->GetPercentOff();
  // An end time below 1 means that the sale has no end, so it can't be over.
  const bool isOver = DirectSaleExpireTime > 0 && Time::Now() >= DirectSaleExpireTime;
  if (DirectSaleDesc.empty() || isOver) return {};
  return DirectSaleDesc;
}

std::optional<std::string> Offer::GetSlashedCost() const {
  if (const auto payout = IAPCost()) return payout->GetSlashedCost();
  if (DirectCost.empty()) return {};
  // Shows just the first cost, so further entries of DirectCost don't appear in this text.
  return std::to_string(DirectCost.front().Quantity);
}

// ---- Times

std::int32_t Offer::SecondsRemaining() const { return OfferExpireTime < 1 ? -1 : OfferExpireTime - Time::Now(); }

std::int32_t Offer::SaleSecondsRemaining() const {
  // Other types have no separate sale time, so the end of the offer stands in for it.
  if (!IsDirectOffer()) return SecondsRemaining();
  if (!std::exchange(_hasLoggedSaleEnd, true)) engine::log::Info("DirectSaleExpireTime: {}", DirectSaleExpireTime);
  return DirectSaleExpireTime < 1 ? -1 : DirectSaleExpireTime - Time::Now();
}

std::int32_t Offer::CountdownSeconds() const {
  const std::int32_t sale = OnSale() ? SaleSecondsRemaining() : 0;
  // A sale with 60 seconds left wins over an offer with 600. A sale without an end gives -1, so
  // the offer's 600 is used; if that has no end either, the result is 0.
  return std::max(0, sale > 0 ? sale : SecondsRemaining());
}

// ---- Pictures

Offer::Picture Offer::ReadPicture(const engine::Json& table, const std::string& key, const std::string& flag) {
  return {Dot::String(key, table), Dot::Bool(flag, table)};
}

std::string Offer::PathOf(const Picture& picture) {
  // The CDN address is read at each call, so a later change of it takes effect. Without the
  // manager, the bare path is returned.
  const auto* offers = picture.isRelativeToCdn ? Hub::Find<OffersManager>() : nullptr;
  return offers ? Uri::Combine(offers->cdn, picture.path) : picture.path;
}

// ---- Popups

static constexpr const char* kOfferViews = "-views";
// Suffixes for CounterKey(): an offer "starter" uses "starter-views" and so on. The stored values
// outlive the program, so changing a suffix loses the old counters.
static constexpr const char* kOfferOccurrences = "-occurrences";
static constexpr const char* kOfferLastOccurrence = "-lastOccurrence";

void Offer::SetupLocalStorage() const {
  engine::preferences::SetInteger(CounterKey(kOfferViews), 0);
  // The first round begins with the activation, so it is already counted.
  engine::preferences::SetInteger(CounterKey(kOfferOccurrences), 1);
  engine::preferences::SetInteger(CounterKey(kOfferLastOccurrence), Time::Now());
}

bool Offer::CanShow() const {
  using engine::preferences::Integer;
  // Offers from the login data may never have passed through OnActivated(), so their counters are
  // created on first use. Testing one key is enough, as the three are created together.
  if (!engine::preferences::Has(CounterKey(kOfferViews))) SetupLocalStorage();
  if (Integer(CounterKey(kOfferViews)) < mViews) return true;
  // With mViews 2, mOccurrences 3 and a delay of 3600, a third popup has to wait until more than
  // 3600 seconds after the round began, and the third round is the last.
  return Integer(CounterKey(kOfferOccurrences)) < mOccurrences &&
         Integer(CounterKey(kOfferLastOccurrence)) + mOccurrenceDelay < Time::Now();
}

bool Offer::CanShowAndUpdate() const {
  using engine::preferences::Integer, engine::preferences::SetInteger;
  // Besides the limits, this call ensures that the counters exist before they are read below.
  if (!CanShow()) return false;
  const int views = Integer(CounterKey(kOfferViews));
  if (views < mViews) {
    SetInteger(CounterKey(kOfferViews), views + 1);
    return true;
  }
  // The round is used up and CanShow() has allowed another, so a new one begins now.
  SetInteger(CounterKey(kOfferLastOccurrence), Time::Now());
  SetInteger(CounterKey(kOfferOccurrences), Integer(CounterKey(kOfferOccurrences)) + 1);
  // Starts at 1 and not 0, because the popup being allowed here is the first of the new round.
  SetInteger(CounterKey(kOfferViews), 1);
  return true;
}

void Offer::FlagPurchased() const {
  // Both counters go to their limits, so neither test in CanShow() can pass until
  // SetupLocalStorage() resets them.
  engine::preferences::SetInteger(CounterKey(kOfferViews), mViews);
  engine::preferences::SetInteger(CounterKey(kOfferOccurrences), mOccurrences);
}

std::string Offer::ToString() const {
  return fmt::format("[OfferName:'{}' OfferType:'{}' OfferTitle:'{}' DisplayOffer:{}]", OfferName, OfferType,
                     OfferTitle, DisplayOffer ? "True" : "False");
}

}  // namespace Hux::Zentro
