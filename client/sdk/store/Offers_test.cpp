/*
 * Checks how the player's offers are listed, priced, put on sale and limited in their pop-ups. The
 * fixture logs in with a fixed table of offers and answers backend requests with prepared replies,
 * so that the first two tests run the real manager from login data to callback. The last two build
 * single offers from small tables and ask them directly. Time is moved by hand where a delay
 * matters.
 */
#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/store/OffersManager.h"
#include "engine/platform/Preferences.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Each entry covers one rule. The two boats share a name, and the one with priority 5 is kept. The
// offer with "exp" 7 has long expired, whereas 0 means no expiry. The last one has been bought
// already and is not listed at all.
constexpr const char* kOffers = R"({"cdn": "http://art/", "orderType": "Priority", "userOffers": [
  {"item_name": "boat", "item_category": "Direct", "exp": 0, "priority": 5, "locations": ["store"], "triggers": ["wood"],
   "item_purchase_redeemer": [{"t": "inv", "n": "boat", "q": 1}], "item_banner": "/boat.png", "item_banners3": true,
   "item_cost": [{"t": "res", "n": "hc", "q": 90}], "item_sale": [{"t": "res", "n": "hc", "q": 60}], "item_saleDesc": "33"},
  {"item_name": "boat", "item_category": "Direct", "exp": 0, "priority": 1, "locations": ["store"]},
  {"item_name": "net", "item_category": "Direct", "exp": 0, "priority": 1, "locations": ["store"], "faction": "Kovant"},
  {"item_name": "late", "item_category": "Direct", "exp": 7, "priority": 1, "locations": ["store"]},
  {"item_name": "rope", "item_category": "Direct", "exp": 0, "priority": 5, "locations": ["store"]},
  {"item_name": "pearls", "item_category": "IAP", "item_payoutId": "3", "exp": 0, "locations": ["store"]},
  {"item_name": "bought", "item_category": "Direct", "exp": 0, "purchaseCount": 1}]})";

struct OffersTest : FixedRepliesTest {
  OffersTest() {
    // Clears what earlier tests have stored, before the login can read it.
    engine::preferences::DeleteAll();
    config.GameComponents = {CreateManager<OffersManager>};
    // The offers must be in the login data before Login(), which delivers them to the manager.
    loginData.Set("offers", JSON::Parse(kOffers));
    Login();
  }

  static OffersManager& offers() { return *Hub::Find<OffersManager>(); }
  static std::vector<std::string> Names(const OffersManager::OfferList& list) {
    std::vector<std::string> names;
    for (const auto& offer : list) names.push_back(offer->OfferName);
    return names;
  }
  // Returns the error followed by the data of each reward, so a success without an error starts
  // with a space: " boat". The start value "nothing" tells a missing callback from an empty error.
  std::string Accept(bool useSale) {
    std::string result = "nothing";
    offers().AcceptOffer(
        "boat", useSale,
        [&](const std::string& error, const OffersManager::Rewards& rewards) {
          result = error;
          for (const RedeemerItem& reward : rewards) result += " " + reward.Data;
        },
        /*translateNSF=*/false);
    // The callback writes to a local variable, so the result must have arrived before this method
    // returns.
    EXPECT_TRUE(Until(world, [&] { return result != "nothing"; }));
    return result;
  }
};

TEST_F(OffersTest, AreListedByLocationAndTrigger) {
  // Sorted by ascending priority: net and late have 1, boat and rope have 5. The offer for a
  // payout has no priority and comes last.
  EXPECT_THAT(Names(offers().GetOffers()), ElementsAre("net", "late", "boat", "rope", "pearls"));
  EXPECT_THAT(Names(offers().GetOffers("store")), ElementsAre("boat", "rope"))
      << "offers that the player can't buy must be hidden";
  EXPECT_THAT(Names(offers().GetTriggeredOffers("wood")), ElementsAre("boat"));
  EXPECT_THAT(offers().GetOfferPayoutIdsSet(), ElementsAre(3));
  // The CDN ends with a slash and the banner starts with one, but the path has just one between
  // them.
  EXPECT_EQ(offers().GetOffer("boat")->BannerPath(), "http://art/boat.png");

  int changes = 0;
  offers().OnOffersUpdated += [&] { ++changes; };
  const char* rope =
      R"({"result": {"item_name": "rope", "item_category": "Direct", "exp": 0, "locations": ["store"]}})";
  offers().Async("Offer-Activated", JSON::Parse(rope));
  EXPECT_EQ(changes, 1);
  // Reading the immediate offers uses them up, so the second call finds none.
  EXPECT_THAT(Names(offers().GetImmediateOffers("store")), ElementsAre("rope"));
  EXPECT_THAT(offers().GetImmediateOffers("store"), IsEmpty());
}

TEST_F(OffersTest, CostThePriceShown) {
  Reply("/offers/accept", JSON::Parse(R"({"redeemers": [{"t": "inv", "n": "boat", "q": 1}]})"));
  // Holds on to the offer itself, so that its state can be compared before and after it is
  // accepted.
  const OffersManager::OfferPtr boat = offers().GetOffer("boat");
  // The regular price is 90, but the sale price of 60 applies.
  EXPECT_EQ(boat->Cost().front().Quantity, 60);
  EXPECT_TRUE(boat->CanShow());
  EXPECT_EQ(Accept(true), " boat");
  EXPECT_FALSE(boat->CanShow()) << "an offer that was accepted must not be shown again";
  const Json request = TakeCalls().back().body;
  // The request must name the price that the player saw, not the regular one.
  EXPECT_EQ(request["pricing"][0]["q"], Json(60));
  EXPECT_EQ(request["sale"], Json(true));

  ReplyWithError("/offers/accept", "nsf");
  // With translateNSF off, the backend's code arrives unchanged, and no reward follows it.
  EXPECT_EQ(Accept(false), "nsf");
}

TEST_F(OffersTest, HaveNoSaleWithoutASalePrice) {
  const std::int32_t soon = Time::Now() + 100;
  // Builds an offer from the three things that decide about a sale: a sale price, an end time and
  // a label.
  const auto offer = [&](bool hasPrice, std::int32_t end, const char* label) {
    Json table = Json::Table({{"item_category", "Direct"}, {"sale_exp", end}, {"item_saleDesc", label}});
    const Json price = Json::List({Json::Table({{"t", "res"}, {"n", "hc"}, {"q", 5}})});
    table.Set("item_cost", price);
    if (hasPrice) table.Set("item_sale", price);
    return Offer(table);
  };
  // A sale needs a price, and either an end in the future or, with an end of -1, a label.
  EXPECT_TRUE(offer(true, soon, "").OnSale());
  EXPECT_TRUE(offer(true, -1, "20").OnSale());
  EXPECT_FALSE(offer(true, -1, "").OnSale());
  EXPECT_FALSE(offer(false, soon, "20").OnSale());
  EXPECT_FALSE(offer(true, 7, "20").OnSale());
  EXPECT_EQ(offer(true, 7, "20").GetPercentOff(), std::nullopt) << "a sale that is over must not show a discount";
  EXPECT_EQ(offer(false, soon, "20").GetPercentOff(), "20") << "the label must not need a sale price";
}

TEST_F(OffersTest, PopUpALimitedNumberOfTimes) {
  // Two views make up an occurrence, and two occurrences at least 3600 seconds apart use up the
  // activation.
  const Offer offer(Json::Table({{"item_name", "drum"},
                                 {"viewsPerOccurrence", 2},
                                 {"occurrencesPerActivation", 2},
                                 {"delaysBetweenOccurrences", 3600}}));
  // Asks repeatedly and writes + for each time the offer may pop up. Each + also counts as a view.
  const auto show = [&](int times) {
    std::string shown;
    for (; times > 0; --times) shown += offer.CanShowAndUpdate() ? "+" : "-";
    return shown;
  };
  EXPECT_EQ(show(3), "++-");
  // 3700 seconds exceed the delay of 3600, so the second occurrence can start.
  Time::SetNow(Time::Now() + 3700);
  EXPECT_EQ(show(3), "++-");
  Time::SetNow(Time::Now() + 3700);
  // The delay has passed again, but both occurrences are used up.
  EXPECT_EQ(show(1), "-");
  // Starts the counts afresh, as for a new activation.
  offer.SetupLocalStorage();
  EXPECT_EQ(show(1), "+");
}

}  // namespace
}  // namespace Hux::Zentro
