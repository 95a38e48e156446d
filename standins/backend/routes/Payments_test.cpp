/*
 * Follows orders from the shop to the player's balance: buying, verifying, repeating, refunding
 * and comparing the books. The fixture buys through the shop's own route, so the receipts are
 * really signed, and then sends them to the payment routes. Shop, orders and player share one
 * backend, so each step builds on those before it. Events such as refunds take effect once the
 * clock is moved.
 */
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

struct PaymentRoutesTest : RoutesTest {
  Json ResultOf(const std::string& route, const Json& data) {  // returns the reply, or the error
    Json result;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      call.data = data;
      Routes::Find(route)->handler(call);
      result = call.error.IsNull() ? call.result.DeepCopy() : Json::Table({{"error", call.error}});
    });
    return result;
  }
  // Buys at the shop, and returns the receipt as the client sends it.
  Json Buy(const std::string& order, int payout, std::int64_t buyer) {
    // For player 7 and payout 201 the payload is "trk-7@=>@201", the form in which VerifyPayout
    // finds buyer and payout.
    const std::string payload = "trk-" + std::to_string(buyer) + "@=>@" + std::to_string(payout);
    // Only payouts 201 and 101 are told apart here. Another payout would need its own product id,
    // or VerifyPayout would refuse the receipt as one for a different product.
    const Json sold = ResultOf("SHOP buy", Json::Table({{"orderId", order},
                                                        {"productId", payout == 201 ? "starter_pack" : "pearls_1"},
                                                        {"developerPayload", payload},
                                                        {"device", order}}));
    const std::string receipt(sold["receipts"][0].Text());
    // The signature follows the last bar, so a bar within the receipt's text would not split it in
    // the wrong place.
    const std::size_t bar = receipt.rfind('|');
    return Json::Table({{"response-data", receipt.substr(0, bar)}, {"response-signature", receipt.substr(bar + 1)}});
  }
  Json Verify(const Json& receipt) {
    return ResultOf("POST /payments/verify-payout", Json::Table({{"data", receipt}}));
  }
  // Joins the two lists that show errors: ["first"][] means that one order lacks its goods and
  // none was given twice.
  std::string Books() {
    const Json books = ResultOf("SCRIPT books", Json::Table());
    return books["missing"].ToText() + books["twice"].ToText();
  }
};

TEST_F(PaymentRoutesTest, GoodsAreGivenOncePerOrderToItsBuyer) {
  const double pearls = AccountValue("res.hc.v");
  const double coins = AccountValue("inventory.sc");
  const Json starter = Buy("first", 201, uid);
  EXPECT_EQ(Books(), R"(["first"][])");
  const Json answer = Verify(starter);
  EXPECT_TRUE(answer["success"].Bool());
  EXPECT_EQ(answer["redeems"].Size(), 4u);
  EXPECT_EQ(Verify(starter), answer) << "a receipt sent again must get the same answer";
  EXPECT_EQ(AccountValue("res.hc.v"), pearls + 200);
  EXPECT_EQ(AccountValue("inventory.sc"), coins + 1000);
  // Verifying also counted the purchase on the offer that sells this payout, and that count closes
  // it.
  EXPECT_TRUE(ResultOf("POST /payments/check-payout", Json::Table({{"payoutId", 201}})).Has("error"))
      << "the starter pack must be sold out";

  Json forged = starter.DeepCopy();
  // The added space leaves the same JSON, but no longer the text that was signed.
  forged.Set("response-data", std::string(starter["response-data"].Text()) + " ");
  EXPECT_TRUE(Verify(forged).Has("error"));
  // This receipt is genuine but belongs to the next player. It is refused here, and the order
  // stays in the books as missing because its buyer has not collected it.
  EXPECT_TRUE(Verify(Buy("hers", 101, uid + 1)).Has("error"));
  EXPECT_EQ(AccountValue("res.hc.v"), pearls + 200);
  EXPECT_EQ(Books(), R"(["hers"][])");
}

// Three ways of buying must each raise the same quest counter by one: a payout, an offer and a
// chest. The counter is read from the first active quest, so no other quest may be started before
// this one.
TEST_F(PaymentRoutesTest, EverythingFromTheStoreCountsForItsQuest) {
  backend.SetState(uid, "account.playerData.qLog.complete.q_ask", Json::Table({{"times", 1}}));
  ASSERT_TRUE(SendCommand("Quest/StartQuest", R"("questId": "q_store", "giverId": "BaseNetmenderTavi")"));
  const auto counted = [this] { return AccountValue("playerData.qLog.active.0.requirements.ANY"); };
  const Json receipt = Buy("one", 101, uid);
  Verify(receipt);
  Verify(receipt);
  EXPECT_EQ(counted(), 1) << "a receipt sent again must not count again";

  ResultOf("GET /offers/getLoginData", Json::Table());  // begins the deals
  const Json price = Hux::JSON::Parse(R"([{"t": "res", "n": "hc", "q": 5}])");
  // A direct offer is sold only if the price sent equals its current price, so this one has to
  // match the store's settings.
  ASSERT_TRUE(SendRequest("POST /offers/accept", Json::Table({{"item_name", "deal_morning"}, {"pricing", price}})));
  EXPECT_EQ(counted(), 2);

  backend.SetState(uid, "gacha.tokens.boat_chest", 1);
  const auto openChest = [this](const char* chest) {
    return SendRequest("POST /gacha/pick", Json::Table({{"group", "recruits"},
                                                        {"set", "shoals"},
                                                        {"version", "1"},
                                                        {"box", chest},
                                                        {"payment", "token"},
                                                        {"spins", 1}}));
  };
  ASSERT_TRUE(openChest("gacha_prem_token_1"));
  EXPECT_EQ(counted(), 3);
  ASSERT_TRUE(openChest("boat_chest"));
  EXPECT_EQ(counted(), 3) << "a chest that a boat has left behind must not count";
}

// Order one is refunded after its goods were given, order two before. The first refund finds only
// 30 pearls left and must stop at 0 instead of going below.
TEST_F(PaymentRoutesTest, ARefundTakesBackWhatIsLeft) {
  const double pearls = AccountValue("res.hc.v");
  const Json receipt = Buy("one", 101, uid);
  const Json secondReceipt = Buy("two", 101, uid);
  Verify(receipt);
  backend.Transact([&](Call& call) { FindOrAddTable(call.players.Find(uid), "account.res.hc").Set("v", 30); });
  // Order one is refunded twice on purpose; the repeat must change nothing.
  for (const char* order : {"one", "one", "two"}) ResultOf("SCRIPT shop", Json::Table({{"refund", order}}));
  backend.AddTime(1);
  EXPECT_EQ(AccountValue("res.hc.v"), 0);
  EXPECT_TRUE(Verify(secondReceipt).Has("error")) << "a refunded order must bring no goods";
  EXPECT_EQ(AccountValue("res.hc.v"), 0) << "no pearls may be left; before the orders there were " << pearls;
  // Order two never brought goods, yet it is not missing, because only paid or finished orders
  // count as such.
  EXPECT_EQ(Books(), "[][]");
}

TEST_F(PaymentRoutesTest, ExpiredPayoutsAreNotSold) {
  EXPECT_EQ(ResultOf("GET /payments/payouts", Json::Table())["data"]["payoutSets"][0]["payouts"].Size(), 7u);
  EXPECT_FALSE(ResultOf("POST /payments/check-payout", Json::Table({{"payoutId", 101}})).Has("error"));
  // CheckPayout answers alike for a payout that is over, sold out or unknown.
  EXPECT_EQ(ResultOf("POST /payments/check-payout", Json::Table({{"payoutId", 9}}))["error"].Text(), "expired-payout");
}

}  // namespace
}  // namespace standins
