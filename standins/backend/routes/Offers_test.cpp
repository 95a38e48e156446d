/*
 * Checks the sale, the timing and the renewal of offers through the same routes that clients use.
 * Looking up an offer runs the login update, which creates the player's records, and a purchase is
 * then judged by those records. The tests therefore look first, then buy, and move the backend's
 * clock to let offers appear or deals run out.
 */
#include "standins/backend/routes/Offers.h"

#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

struct OfferRoutesTest : RoutesTest {
  // Returns a current offer of the player by name; null if there is none.
  Json Find(const char* name) {
    // Looking also acts: UpdateOffers begins new offers, due ones and deals whose time is up. An
    // offer without a record cannot be bought, so this has to come before Buy.
    Json found;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      for (const Json& offer : UpdateOffers(call)["userOffers"].Items()) {
        if (offer["item_name"].Text() == name) found = offer.DeepCopy();
      }
    });
    return found;
  }
  bool Buy(const char* name, const Json& price) {
    return SendRequest("POST /offers/accept", Json::Table({{"item_name", name}, {"pricing", price}}));
  }
  void SetPearls(std::int64_t count) {
    backend.Transact([&](Call& call) { FindOrAddTable(call.players.Find(uid), "account.res.hc").Set("v", count); });
  }
};

// Three sales at 100 take the balance from 1000 to 700, which also proves that the refused
// attempts cost nothing.
TEST_F(OfferRoutesTest, OffersAreSoldAtTheirPriceUpToTheLimit) {
  const Json builders = Find("builders");
  SetPearls(99);
  EXPECT_FALSE(Buy("builders", builders["item_sale"])) << "99 pearls must not buy an offer for 100";
  SetPearls(1000);
  EXPECT_FALSE(Buy("builders", Json::List())) << "an offer must not be free";
  EXPECT_FALSE(Buy("builders", builders["item_cost"])) << "the regular price must be refused during a sale";
  const double before = AccountValue("inventory.builder_2d");
  for (int left = 3; left > 0; --left) EXPECT_TRUE(Buy("builders", builders["item_sale"]));
  EXPECT_FALSE(Buy("builders", builders["item_sale"])) << "the offer must be sold only three times";
  EXPECT_EQ(AccountValue("inventory.builder_2d"), before + 3);
  EXPECT_EQ(AccountValue("res.hc.v"), 700);
}

TEST_F(OfferRoutesTest, OffersAppearLaterAndDealsAreRenewedDaily) {
  EXPECT_TRUE(Find("starter").IsNull());
  const Json wood = Find("deal_wood");
  SetPearls(1000);
  EXPECT_TRUE(Buy("deal_wood", wood["item_cost"]));
  EXPECT_TRUE(SendRequest("POST /offers/decline", Json::Table({{"item_name", "deal_wood"}})));
  Find("deal_wood");
  EXPECT_FALSE(Buy("deal_wood", wood["item_cost"])) << "declining must not reopen a deal bought today";
  // Activating drops the decline and sets purchaseCount back to 0, but a running deal keeps its
  // totalPurchaseCount, and that count still blocks the purchase.
  EXPECT_TRUE(SendRequest("POST /player/offers/activate/*", Json::Table(), "deal_wood"));
  EXPECT_FALSE(Buy("deal_wood", wood["item_cost"])) << "activating must not reopen a deal bought today";
  backend.AddTime(601);
  EXPECT_FALSE(Find("starter").IsNull()) << "the starter offer must come after ten minutes";
  // Asks first and counts afterwards, so the first call uses up the payout and the second finds it
  // closed.
  const auto isOpen = [&] {
    bool isOfferOpen = false;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      isOfferOpen = CanBuyPayout(call, 201);
      CountPayoutPurchase(call, 201);
    });
    return isOfferOpen;
  };
  EXPECT_TRUE(isOpen());
  EXPECT_FALSE(isOpen()) << "a payout must close once it is bought";
  backend.AddTime(24 * 3600);
  // Called for its effect: a deal whose end has passed begins again with both purchase counts at
  // 0.
  Find("deal_wood");
  EXPECT_TRUE(Buy("deal_wood", wood["item_cost"])) << "a new day must bring a new deal";
}

TEST_F(OfferRoutesTest, OffersThatAppearLaterWaitForPlayersWhoAreAway) {
  EXPECT_TRUE(Find("starter").IsNull());
  // If the player is not connected when the offer falls due, it is only marked isDue. The next
  // update begins it, and its duration runs from then, so a long absence does not use it up.
  backend.AddTime(8 * 24 * 3600);
  EXPECT_FALSE(Find("starter").IsNull());
}

}  // namespace
}  // namespace standins
