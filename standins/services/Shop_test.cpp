/*
 * Tests the practice shop by calling its route handlers directly within backend transactions. The
 * fixture wraps the requests of a client and of a script, and each test follows orders through
 * their states, which States() joins into one string. Since an open order blocks the same purchase
 * on the same device, the tests depend on the order of their payments and on which device makes
 * them.
 */
#include "standins/services/Shop.h"

#include "client/core/data/Rsa.h"
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

struct ShopTest : RoutesTest {
  // Sends a request from that device, and returns the shop's reply.
  Json Say(const std::string& route, Json data, const std::string& device = "phone") {
    Json result;
    data.Set("device", device);
    backend.Transact([&](Call& call) {
      call.data = data;
      Routes::Find(route)->handler(call);
      // Copied in depth, so that the reply stays independent of the call, which ends with the
      // transaction.
      result = call.result.DeepCopy();
    });
    return result;
  }
  // The payload is always the same, so two payments from one device count as the same purchase
  // even if their ids differ.
  Json Pay(const std::string& id, const std::string& device = "phone") {
    return Say(
        "SHOP buy",
        Hux::JSON::Parse(R"({"productId": "pearls_3", "developerPayload": "me@=>@104", "orderId": ")" + id + "\"}"),
        device);
  }
  void Next(const std::string& what) { Say("SCRIPT shop", Json::Table({{"next", what}, {"seconds", 60}})); }
  // "air" has no payout, so two of the three products are expected back.
  Json Open() { return Say("SHOP products", Json::Table({{"products", "pearls_1,pearls_3,air"}})); }
  std::string States() {
    std::string states;
    const Json orders = Say("SCRIPT shop", Json::Table());
    for (const Json& order : orders.Items()) states += std::string(order["state"].Text()) + " ";
    return states;
  }
  void Finish(const std::string& text) {
    // The last bar separates the signature, so bars within the order's text would do no harm.
    const std::size_t bar = text.rfind('|');
    Say("SHOP finish", Json::Table({{"receipt", text.substr(0, bar)}, {"signature", text.substr(bar + 1)}}));
  }
};

TEST_F(ShopTest, ProductsShowTheirTitleAndLocalPrice) {
  // An empty order id asks for the title and price without buying.
  EXPECT_EQ(Pay("")["title"].Text(), "ID_PAYOUT_PEARLS_4") << "the payload must distinguish two payouts of one product";
  EXPECT_EQ(Open()["products"].Size(), 2u);
  const Json german = Say("SHOP products", Json::Table({{"products", "pearls_1"}, {"language", "de"}}));
  EXPECT_EQ(german["products"][0]["price"].Text(), "0,99\u00A0€");
}

TEST_F(ShopTest, NobodyPaysAgainBeforeTheGoodsArrive) {
  Next("silent");
  EXPECT_TRUE(Pay("1").IsNull());
  EXPECT_TRUE(Pay("1").IsNull()) << "repeating an unanswered request must bring no answer either";
  // The payload and device match the unanswered order "1", so "2" gets the receipt of "1" and
  // creates no order.
  const Json again = Pay("2")["receipts"];
  ASSERT_EQ(again.Size(), 1u);
  EXPECT_EQ(again, Open()["receipts"]);
  // Orders belong to a device, so the tablet must not see the phone's receipt.
  EXPECT_EQ(Say("SHOP products", Json::Table(), "tablet")["receipts"].Size(), 0u);
  EXPECT_EQ(States(), "paid ");

  const std::string receipt(again.Items()[0].Text());
  const std::size_t bar = receipt.rfind('|');
  std::string key;
  backend.Transact([&](Call& call) { key = ReadTable(call.package, "text/services.json")["GooglePublicKey"].Text(); });
  // The receipt must pass with the public key from the service settings, not just with the shop's
  // own check in Finish.
  EXPECT_TRUE(Hux::Rsa::IsSigned(receipt.substr(0, bar), receipt.substr(bar + 1), key));
  Finish(receipt);
  EXPECT_EQ(Open()["receipts"].Size(), 0u);
  // The first order is finished and no longer blocks the same purchase, so a second one appears.
  Pay("3");
  EXPECT_EQ(States(), "finished paid ");
}

TEST_F(ShopTest, ScriptsControlPayments) {
  Next("decline");
  EXPECT_TRUE(Pay("1").Has("error"));
  Next("pending");
  EXPECT_TRUE(Pay("2").Has("pending"));
  EXPECT_TRUE(Pay("3").Has("pending")) << "a pending purchase must not be ordered again";
  EXPECT_EQ(Open()["pending"].Integer(), 1);
  // Just past the 60 seconds that Next sets for a pending payment.
  backend.AddTime(61);
  EXPECT_EQ(Open()["receipts"].Size(), 1u);
  Next("twice");
  // On the phone, the paid order "2" would be returned instead of a new one.
  EXPECT_EQ(Pay("4", "tablet")["receipts"].Size(), 2u);
  Say("SCRIPT shop", Json::Table({{"refund", "2"}}));
  EXPECT_EQ(Open()["receipts"].Size(), 0u) << "a refunded order must have no receipt";
  // Orders "2" and "4" remain: "1" was declined and "3" was answered with "2", so neither was
  // stored.
  EXPECT_EQ(States(), "refunded paid ");
}

}  // namespace
}  // namespace standins
