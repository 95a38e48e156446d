/*
 * Tests how items are read and how the shops handle requests and answers, without a real store. A
 * fake bridge records requests in `calls`, the listeners record what the game hears in `heard`,
 * and Send plays the store by posting messages to the provider's scene object. Time passes only
 * when a test runs frames, so long waits cost little. A provider has to exist before Send can
 * reach it.
 */
#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "client/sdk/store/iap/BillingBridge.h"
#include "client/sdk/store/iap/Manager.h"
#include "client/sdk/store/iap/SamsungProvider.h"
#include "engine/core/Time.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/World.h"

namespace Hux::IAP {
namespace {

using engine::Json;
using testing::ElementsAre;

// An example of a type for external metadata. It joins both constructor arguments into one text,
// which shows that the item passed on its image address and the right table.
struct Split {
  Split(std::string_view cdn, const Json& table) : text(std::string(cdn) + table.ToText()) {}
  std::string text;
};

std::shared_ptr<Item> ReadItem(std::string_view text, const MetadataTypes& types = {}) {
  return std::make_shared<Item>("trk-7", JSON::Parse(text), "http://art", types);
}

TEST(IapItem, IsReadFromThePayout) {
  MetadataTypes types;
  // Only "splits" is tied to a type. The "unknown" entry in the payout has none, and asking for it
  // must give nothing.
  types.Add<Split>("splits");
  const auto item = ReadItem(R"({
    "payoutid": 104, "thirdPartyId": "pearls_3", "cost": 4.99, "i": "bowl", "is3": true, "si": "small", "show_after": 5,
    "redeemers": [{"type": "inv", "data": "wood", "quantity": 5}, {"type": "inv", "data": "air", "quantity": 0}, 7],
    "metadata": {"percentOff": 20}, "external_metadata": {"splits": {"a": 1}, "unknown": {}}})",
                             types);
  EXPECT_EQ(item->developerPayload, "trk-7@=>@104");
  // The cost of 4.99 times 100, as no store has set a price yet.
  EXPECT_FLOAT_EQ(item->cents, 499);
  EXPECT_EQ(item->image, "http://art/bowl");
  EXPECT_EQ(item->smallImage, "small");
  EXPECT_TRUE(item->show()) << "an item must be shown once its show_after has passed";
  // Only the first of the three entries counts: the second has a quantity of 0, and the third is a
  // plain number.
  ASSERT_EQ(item->redeemers.size(), 1u);
  EXPECT_EQ(item->GetPercentOff(), "20");
  EXPECT_FALSE(item->GetSlashedCost());
  EXPECT_EQ(item->SecondsRemaining(), -1);
  ASSERT_TRUE(item->GetExternalMetadata<Split>());
  EXPECT_EQ(item->GetExternalMetadata<Split>()->text, R"(http://art{"a":1})");
  EXPECT_FALSE(item->GetExternalMetadata<Split>("unknown"));
  EXPECT_FALSE(ReadItem("{}")->show());
}

// A shop that answers when the test says so.
struct ShopsTest : testing::Test {
  struct Bridge : BillingBridge {
    explicit Bridge(std::vector<std::string>& calls) : calls(calls) {}
    // Notes the method and its first argument only, so the enumerate window or the kind of item
    // never shows up in `calls`. It sends no answer; the tests do that with Send.
    void Call(std::string_view, std::string_view method, const std::vector<Json>& arguments) override {
      calls.push_back(std::string(method) + " " + std::string(arguments.empty() ? "" : arguments[0].Text()));
    }
    std::vector<std::string>& calls;
  };
  ShopsTest() {
    // Receipts saved by an earlier test would otherwise be handed over in this one.
    engine::preferences::DeleteAll();
    BillingBridge::Install(std::make_unique<Bridge>(calls));
  }
  // The fake bridge refers to `calls`, which is destroyed after this body, so it has to be
  // replaced first.
  ~ShopsTest() override { BillingBridge::Install(std::make_unique<BillingBridge>()); }

  Config Listeners() {
    Config config;
    // Notes the receipt without completing it, so a stored receipt stays pending until the test
    // calls Complete.
    config.Verify = [this](const Transaction& receipt) { heard.push_back("receipt " + receipt.transactionId); };
    config.OnEnumerate = [this] { heard.push_back("prices"); };
    config.OnPurchaseFailed = [this](const std::string& error) { heard.push_back(error); };
    config.OnPurchaseCanceled = [this] { heard.push_back("cancelled"); };
    config.OnPurchasePending = [this](const std::string& id, std::int64_t) { heard.push_back("later " + id); };
    return config;
  }
  // Delivers the message before it returns, so a test can check the effects on its next line.
  void Send(const char* message, const std::string& argument = {}, const char* object = BillingBridge::kGoogleObject) {
    world.PostMessage(object, message, argument);
    world.DeliverMessages();
  }
  // Builds a Google receipt: JSON, a bar and the signature. The note contains a bar too, so the
  // signature has to be split off at the last one.
  static std::string Receipt(const std::string& id, const Item& item) {
    return Json::Table({{"orderId", id}, {"note", "a|b"}, {"developerPayload", item.developerPayload}}).ToText() +
           "|sig";
  }
  // `step` makes each frame last 0.1 seconds, so ten frames are one second.
  void RunSeconds(int seconds) { world.RunFrames(seconds * 10); }

  engine::World world;
  std::vector<std::string> calls, heard;
  const Items items{ReadItem(R"({"payoutid": 1, "thirdPartyId": "a", "cost": 1})"),
                    ReadItem(R"({"payoutid": 2, "thirdPartyId": "b", "cost": 2})"),
                    ReadItem(R"({"payoutid": 3, "thirdPartyId": "gone", "cost": 3})")};
  const engine::time::FixedStep step{0.1f};
};

TEST_F(ShopsTest, PurchasesRunInOrderDespiteLateAnswers) {
  Manager manager(Listeners());
  manager.Enumerate(Json::Table(), items);
  EXPECT_THAT(calls, ElementsAre("Init ")) << "prices must not be requested before the shop is ready";
  Send("OnInitComplete", "true");
  // The amount of "a" is in millionths: 4990000 is 4.99, or 499 cents. "b" has an amount but no
  // currency, and "gone" has no record at all.
  Send("OnIAPSupported", R"([{"productId": "a", "price": "€4,99", "price_currency_code": "EUR",
                             "price_amount_micros": 4990000}, {"productId": "b", "price_amount_micros": 5}])");
  EXPECT_EQ(items[0]->localizedCost + items[0]->currencyCode, "€4,99EUR");
  EXPECT_FLOAT_EQ(items[0]->cents, 499);
  EXPECT_FLOAT_EQ(items[1]->cents, 200) << "without a currency, the backend's price must be used";
  EXPECT_FALSE(items[2]->valid);

  calls.clear(), heard.clear();
  manager.PurchaseItem(items[0]);
  // Has to wait in the queue: `calls` shows only the first purchase until that one is answered.
  manager.PurchaseItem(items[1]);
  // It carries the payload of "b", so it must be verified without ending the purchase of "a".
  Send("OnItemPurchased", Receipt("old", *items[1]));  // receipt of an earlier purchase
  Send("OnIAPSupported", "[]");                        // a late answer
  EXPECT_TRUE(manager.IsPurchasing());
  RunSeconds(40);
  EXPECT_THAT(calls, ElementsAre("PurchaseItem a")) << "a purchase must not time out while the player decides";
  Send("OnItemPurchased", Receipt("1", *items[0]));
  EXPECT_THAT(calls, ElementsAre("PurchaseItem a", "PurchaseItem b"));
  // A pending payment also ends its purchase, although no receipt has come yet.
  Send("OnItemPurchasePending", R"({"orderId": "2", "purchaseTime": 1})");
  EXPECT_FALSE(manager.IsPurchasing());
  EXPECT_THAT(heard, ElementsAre("receipt old", "prices", "receipt 1", "later 2"));
  manager.PurchaseItem(items[1]);
  Send("OnItemPurchased", R"({"orderId": "3", "productId": "b"}|sig)");
  EXPECT_FALSE(manager.IsPurchasing()) << "a receipt that only names the product must end its purchase";
}

TEST_F(ShopsTest, UnansweredRequestsBlockNothing) {
  Manager manager(Listeners());
  manager.Enumerate(Json::Table(), items);
  // Neither Init nor the price request is answered in this time. The shop must move on from both
  // by itself and report prices just once.
  RunSeconds(62);
  EXPECT_THAT(heard, ElementsAre("prices"));
  EXPECT_TRUE(items[2]->valid);
  // Must fail without reaching the bridge, so `calls` holds no purchase.
  manager.PurchaseItem(items[0]);
  EXPECT_THAT(calls, ElementsAre("Init ", "Enumerate a,b,gone"));
  EXPECT_EQ(heard.back(), "ID_ZENTRO_IAP_GOOGLE_ERROR_ACCOUNT");
  EXPECT_FALSE(manager.IsPurchasing());

  auto& unsupported = Internal::DefaultProvider::Create(Listeners());
  unsupported.PurchaseItem(items[0]);
  EXPECT_EQ(heard.back(), "Not supported");

  BillingBridge::Install(std::make_unique<BillingBridge>());  // a device without a shop answers immediately
  Manager next(Listeners());
  heard.clear();
  next.Enumerate(Json::Table(), items);
  RunSeconds(1);
  EXPECT_THAT(heard, ElementsAre("prices"));
}

TEST_F(ShopsTest, ReceiptsSurviveRestartsUntilCompleted) {
  constexpr const char* kShop = BillingBridge::kSamsungObject;
  auto* provider = &Internal::ProviderFactory::Create(Listeners(), "samsung");
  // Samsung's price request follows Init directly, without waiting for an answer.
  provider->Enumerate(JSON::Parse(R"({"iapmode": "test"})"), items);
  Send("OnIAPSupported", R"([{"mItemId": "a", "mItemPrice": 1.99, "mCurrencyCode": "EUR"}])", kShop);
  EXPECT_FLOAT_EQ(items[0]->cents, 199);
  provider->PurchaseItem(items[0]);
  Send("OnItemPurchased", R"({"transactionId": "t1", "productId": "a", "payload": "p"})", kShop);
  // This run never asked for "b", but its receipt must be kept all the same.
  Send("OnItemPurchased", R"({"transactionId": "t2", "productId": "b", "payload": "p"})", kShop);
  EXPECT_THAT(heard, ElementsAre("prices")) << "receipts must wait until the game is ready for them";
  EXPECT_THAT(calls, ElementsAre("Init test", "Enumerate a,b,gone", "PurchaseItem a"));

  // The first pass hears both receipts but completes only t1, so the second pass finds t2 alone.
  for (const auto& expected : {"receipt t1", "receipt t2"}) {  // two more runs of the game
    heard.clear();
    // Destroys the previous provider and starts with fresh flags, as a restart would. The saved
    // receipts remain.
    provider = &Internal::ProviderFactory::Create(Listeners(), "samsung");
    provider->ReadyForReceipts();
    // Needed because the stored receipts are handed over in an update and not by ReadyForReceipts
    // itself.
    RunSeconds(1);
    EXPECT_EQ(heard.front(), expected);
    Transaction first;
    // Cuts off "receipt ", which is 8 characters long, and leaves the id.
    first.transactionId = heard.front().substr(8);
    provider->Complete(first);
  }
  EXPECT_EQ(DefaultReceiptPersistance().GetPendingPurchaseReceipts().Size(), 0u);
}

}  // namespace
}  // namespace Hux::IAP
