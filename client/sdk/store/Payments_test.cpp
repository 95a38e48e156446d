#include "client/core/data/Dot.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/services/DataManager.h"
#include "client/sdk/services/SaveLoadManager.h"
#include "client/sdk/services/URLManager.h"
#include "client/sdk/store/iap/BillingBridge.h"
#include "client/sdk/store/iap/Item.h"
#include "client/sdk/store/OffersManager.h"
#include "client/sdk/store/PaymentsManager.h"
#include "client/sdk/store/PayoutSale.h"
#include "engine/platform/Preferences.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;

constexpr const char* kPayouts = R"({
  "externalTrkid": "trk-7", "cdn": "http://art",
  "data": {"tabs": [{"name": "h_c", "localized_name": "Pearls"}, {"name": "no name"},
                    {"name": "old", "localized_name": "Old", "hide_if_empty": true}],
           "payoutSets": [{"sale": {"title": "Spring", "image": "a.png", "banner": {"image": "b.png", "is3": false}},
    "payouts": [
      {"payoutid": 1, "thirdPartyId": "few", "numOfIGC": 80, "show": true, "tabs": ["h_c"]},
      {"payoutid": 2, "thirdPartyId": "many", "numOfIGC": 450, "show": true},
      {"payoutid": 4, "thirdPartyId": "unknown", "show": true},
      {"payoutid": 3, "thirdPartyId": "many", "redeemers": [{"t": "inv", "n": "builder", "q": 1}], "show": false},
      {"payoutid": 3, "thirdPartyId": "many"}]}]}})";

// An app store where every payment succeeds immediately, and whose receipts arrive again until they are completed.
struct FriendlyShop : IAP::BillingBridge {
  void Call(std::string_view, std::string_view method, const std::vector<engine::Json>& arguments) override {
    if (method == "Enumerate") {
      Send("OnIAPSupported", R"([{"productId": "few", "price": "1 €"}, {"productId": "many", "price": "5 €"}])");
      for (const auto& [id, receipt] : open) Send("OnItemPurchased", receipt);
    } else if (method == "PurchaseItem") {
      Pay("order", arguments[0].Text(), arguments[2].Text());
    } else if (method == "CompletePurchase") {
      open.erase(Dot::String("orderId", JSON::Parse(arguments[0].Text())));
      ++completed;
      Send("OnItemPurchaseComplete");
    } else {
      BillingBridge::Call(kGoogle, method, arguments);
    }
  }
  void Pay(const std::string& id, std::string_view product, std::string_view payload) {
    const engine::Json order =
        engine::Json::Table({{"orderId", id}, {"productId", product}, {"developerPayload", payload}});
    Send("OnItemPurchased", open[id] = order.ToText() + "|signature");
  }
  static void Send(const std::string& message, const std::string& argument = {}) {
    engine::World::Instance().PostMessage(kGoogleObject, message, argument);
  }
  std::map<std::string, std::string> open;
  int completed = 0;
};

struct PaymentsTest : FixedRepliesTest {
  PaymentsTest() {
    engine::preferences::DeleteAll();
    auto bridge = std::make_unique<FriendlyShop>();
    shop = bridge.get();
    IAP::BillingBridge::Install(std::move(bridge));
    config.GameComponents = {CreateManager<URLManager>, CreateManager<DataManager>, CreateManager<SaveLoadManager>,
                             CreateManager<OffersManager>, CreateManager<PaymentsManager>};
    auto listener = std::make_shared<EventedPaymentsListener>();
    listener->OfferPurchaseFailed = [this](const std::string& error, bool) { heard.push_back(error); };
    listener->OfferPurchaseCanceled = [this] { heard.push_back("cancelled"); };
    listener->OfferPurchaseSuceeded = [this](const PaymentsListener::Item& item, const PaymentsListener::Rewards& all) {
      heard.push_back(std::to_string(item->payoutId));
      for (const RedeemerItem& reward : all) heard.back() += " " + reward.Data;
    };
    config.PaymentsConfig.Listener = listener;
    Hub& hub = Hub::Create(config);
    hub.DataManager = hub.GetManager<DataManager>();
    payments = hub.GetManager<PaymentsManager>();
    Reply("/payments/payouts", JSON::Parse(kPayouts));
    Login();
    EXPECT_TRUE(Until(world, [this] { return !payments->Payouts().empty(); }));
  }
  ~PaymentsTest() override { IAP::BillingBridge::Install(std::make_unique<IAP::BillingBridge>()); }

  static std::vector<int> Ids(const PaymentsManager::Items& items) {
    std::vector<int> ids;
    for (const auto& item : items) ids.push_back(item->payoutId);
    return ids;
  }
  std::vector<Json> TakeVerifications() {  // what the backend was asked to verify since the last call
    std::vector<Json> asked;
    for (const Call& call : TakeCalls()) {
      if (call.path == "/payments/verify-payout") asked.push_back(call.body["data"]);
    }
    return asked;
  }
  void Refuse(const Json& details) {
    Json result = details.DeepCopy();
    result.Set("fatal", /*value=*/false);
    ReplyText("/payments/verify-payout", Json::Table({{"err", "^Later."}, {"result", result}}).ToText());
  }
  void Accept() {
    Reply("/payments/verify-payout",
          JSON::Parse(R"({"success": true, "redeems": [{"t": "res", "n": "hc", "q": 80}]})"));
  }

  FriendlyShop* shop;
  PaymentsManager* payments;
  std::vector<std::string> heard;
};

TEST_F(PaymentsTest, OffersOnlyPayoutsThatTheAppStoreSells) {
  EXPECT_THAT(Ids(payments->Payouts()), ElementsAre(1, 2, 3));
  EXPECT_THAT(Ids(payments->GetItemsForTab("h c")), ElementsAre(1, 2));
  EXPECT_THAT(Ids(payments->GetItemsForTab("old")), ElementsAre(2));
  EXPECT_EQ(payments->Tabs().size(), 2u);
  EXPECT_EQ(payments->Sale()->Image + payments->Sale()->Banner.Image, "http://art/a.pngb.png");
  EXPECT_TRUE(payments->PayoutsContainRedeemer({"inv", "builder", 5}));

  payments->Async("Visiblity", JSON::Parse(R"({"updates": [{"pid": 3, "show": true}, {"pid": 2}, {"pid": 9}]})"));
  EXPECT_THAT(Ids(payments->GetItemsForTab("anything")), ElementsAre(1, 3));
  FriendlyShop::Send("OnPurchasesUpdated");  // makes the client ask for the products again
  world.RunFrames(5);
  EXPECT_THAT(Ids(payments->Payouts()), ElementsAre(1, 2, 3));
}

TEST_F(PaymentsTest, PurchaseIsDeliveredOnce) {
  Accept();
  TakeCalls();
  payments->PurchaseOffer(payments->GetPayoutItem(1));
  payments->PurchaseOffer(payments->GetPayoutItem(2));  // a second tap
  EXPECT_TRUE(payments->IsPurchasing());
  ASSERT_TRUE(Until(world, [this] { return !heard.empty(); }));
  EXPECT_THAT(heard, ElementsAre("1 hc"));
  EXPECT_EQ(payments->PaymentPrefs.GetPendingReward(), 1);
  EXPECT_EQ(payments->PaymentPrefs.GetPendingPayoutId(), -1);
  EXPECT_FALSE(payments->IsPurchasing());
  EXPECT_EQ(TakeVerifications().size(), 1u);

  shop->Pay("order", "few", "trk-7@=>@1");  // the store missed the completion, and sends the receipt again
  EXPECT_TRUE(Until(world, [this] { return shop->completed == 2; }));
  EXPECT_TRUE(shop->open.empty());
  EXPECT_TRUE(TakeVerifications().empty());
  EXPECT_EQ(heard.size(), 1u);
}

TEST_F(PaymentsTest, RefusalSaysWhetherAReceiptIsRetriedOrClosed) {
  const struct {
    const char* what;
    const char* errorReply;
    int asked;  // number of requests within 36 seconds
    bool isClosed;
  } cases[] = {{"busy", "{}", 3, false},
               {"forged", R"({"passThru": true})", 1, true},
               {"another's", R"({"noreadd": true})", 1, false}};
  for (const auto& each : cases) {
    heard.clear(), shop->open.clear(), shop->completed = 0;
    TakeCalls();
    Refuse(JSON::Parse(each.errorReply));
    shop->Pay(each.what, "few", "trk-7@=>@1");
    ASSERT_TRUE(Until(world, [this] { return !heard.empty(); })) << each.what;
    for (int step = 0; step < 6; ++step) {
      Time::SetNow(Time::Now() + 6);
      world.RunFrames(2);
      Until(world, [] { return Hub::Instance()->ApiEndPoint()->IsIdle(); });
    }
    EXPECT_EQ(TakeVerifications().size(), static_cast<std::size_t>(each.asked)) << each.what;
    EXPECT_EQ(shop->open.empty(), each.isClosed) << each.what;
    EXPECT_THAT(heard, ElementsAre("Later.")) << each.what;
    Accept();
    Time::SetNow(Time::Now() + 300);
    if (each.asked == 1) continue;
    EXPECT_TRUE(Until(world, [this] { return heard.size() > 1; })) << "the goods must come once the backend accepts";
  }
}

TEST_F(PaymentsTest, ReceiptsAreMatchedToPayouts) {
  payments->PaymentPrefs.SetPendingPayoutId("stored order", 5, 3);
  payments->PaymentPrefs.SetPendingPayment(payments->GetPayoutItem(2).get());
  const struct {
    const char *order, *product, *payload = "";
    int payout;
    bool isMissing = false;
  } cases[] = {
      {.order = "named in the receipt", .product = "many", .payload = "trk-7@=>@3", .payout = 3},
      {.order = "only payout of its product", .product = "few", .payout = 1},
      {.order = "stored order", .product = "many", .payout = 3},
      {.order = "pending payment", .product = "many", .payout = 2},
      {.order = "no longer for sale", .product = "old", .payload = "trk-7@=>@99", .payout = 99, .isMissing = true},
  };
  Accept();
  for (const auto& each : cases) {
    TakeCalls();
    heard.clear();
    shop->Pay(each.order, each.product, each.payload);
    ASSERT_TRUE(Until(world, [this] { return !heard.empty(); })) << each.order;
    const std::vector<Json> verifications = TakeVerifications();
    ASSERT_EQ(verifications.size(), 1u) << each.order;
    EXPECT_EQ(verifications[0]["payoutid"].Integer(), each.payout) << each.order;
    EXPECT_EQ(verifications[0]["missingPayoutId"].Bool(), each.isMissing) << each.order;
    if (each.payout == 3) {
      EXPECT_EQ(payments->PaymentPrefs.GetPendingPayoutId(), 2) << "the payment that is still pending must be kept";
    }
  }
}

TEST_F(PaymentsTest, ReceiptsOfAnotherPlayerWaitForTheirLogin) {
  Accept();
  shop->Pay("of another player", "few", "trk-8@=>@1");
  world.RunFrames(10);
  EXPECT_FALSE(payments->IsVerifying());
  EXPECT_TRUE(TakeVerifications().empty());

  Hub::Instance()->Disconnect(false);
  Json payouts = JSON::Parse(kPayouts);
  payouts.Set("externalTrkid", "trk-8");
  Reply("/payments/payouts", payouts);
  Login();
  ASSERT_TRUE(Until(world, [this] { return !heard.empty(); }));
  EXPECT_THAT(heard, ElementsAre("1 hc"));
}

TEST_F(PaymentsTest, PendingPurchaseIsReportedAsCanceled) {
  payments->PaymentPrefs.SetPendingPayment(payments->GetPayoutItem(2).get());
  shop->Send("OnItemPurchasePending", R"({"orderId": "voucher", "purchaseTime": 5})");
  EXPECT_TRUE(Until(world, [this] { return !heard.empty(); }));
  EXPECT_THAT(heard, ElementsAre("cancelled"));
  EXPECT_EQ(payments->PaymentPrefs.GetPendingPayoutId("voucher"), 2);
}

TEST_F(PaymentsTest, ALostSessionLosesNoPurchaseAndBlocksNone) {
  Accept();
  HoldReplies("/payments/verify-payout");
  payments->PurchaseOffer(payments->GetPayoutItem(1));
  ASSERT_TRUE(Until(world, [this] { return !Calls("/payments/verify-payout").empty(); }));
  Hub::Instance()->Disconnect(false);
  EXPECT_THAT(heard, ElementsAre("cancelled"));
  HoldReplies("");
  Login();
  EXPECT_TRUE(Until(world, [this] { return heard.size() == 2; }));
  EXPECT_EQ(heard.back(), "1 hc");
  EXPECT_FALSE(payments->IsPurchasing());

  HoldReplies("/payments/check-payout");
  payments->PurchaseOffer(payments->GetPayoutItem(1));
  ASSERT_TRUE(Until(world, [this] { return !Calls("/payments/check-payout").empty(); }));
  Hub::Instance()->Disconnect(false);
  EXPECT_FALSE(payments->IsPurchasing());
  HoldReplies("");
}

TEST_F(PaymentsTest, TheLatestOrdersAreRemembered) {
  SavedPaymentPrefs& prefs = payments->PaymentPrefs;
  for (int i = 0; i < 35; ++i) prefs.SetPendingPayoutId("order" + std::to_string(i), 1000 - i, i);
  prefs.SaveLocalPlayerPrefs();
  for (int i = 0; i < 35; ++i) {
    EXPECT_EQ(prefs.GetPendingPayoutId("order" + std::to_string(i)), i < 30 ? i : -1);
  }
  prefs.ClearPendingPayoutId("order0");
  prefs.LoadFromLocalPlayerPrefs();
  EXPECT_EQ(prefs.GetPendingPayoutId("order0"), 0);
}

}  // namespace
}  // namespace Hux::Zentro
