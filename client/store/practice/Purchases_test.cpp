// Players get what they paid for exactly once, whatever fails in between. These tests run whole purchases, with the
// real managers, the practice shop and the backend.
#include <gmock/gmock.h>

#include "client/core/text/Localizer.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/DefaultLoginListener.h"
#include "client/sdk/store/iap/Item.h"
#include "client/sdk/store/PaymentsListener.h"
#include "client/sdk/store/PaymentsManager.h"
#include "client/session/BuildConstants.h"
#include "client/store/practice/PracticeBilling.h"
#include "client/store/practice/PracticeShopWindow.h"
#include "client/ui/text/TextSetup.h"
#include "client/ui/window/WindowTest.h"
#include "engine/core/Time.h"
#include "engine/platform/Preferences.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Commands.h"

namespace Hux::Zentro {
namespace {

using engine::Json;

// One run of the game on a device. The preferences of the device survive it.
struct OneRun : WindowTest {
  // Starts the game against the backend and returns once the payouts are known, so that tests can
  // buy at once. The bridge is installed before the Hub is created, so that the login already
  // finds the practice shop.
  explicit OneRun(const standins::Backend& backend) {
    SetUpTexts(Language::English);
    Settle();
    IAP::BillingBridge::Install(std::make_unique<PracticeBilling>(backend.Url() + "/shop/"));
    Zentro::Config config;
    config.ApiEndpoint = backend.Url();
    config.ApiKey = Key(BuildConstants::ZentroApiKey());
    config.LoginConfig.Listener = std::make_shared<DefaultLoginListener>();
    auto listener = std::make_shared<EventedPaymentsListener>();
    listener->OfferPurchaseSuceeded = [this](const auto& item, const auto&) {
      // Each outcome is appended with a space after it, so that a test can compare the whole
      // sequence: "cancelled 101 " is a canceled purchase followed by the goods of payout 101.
      heard += std::to_string(item->payoutId) + " ";
    };
    listener->OfferPurchaseFailed = [this](const std::string& error, bool) { heard += error + " "; };
    listener->OfferPurchaseCanceled = [this] { heard += "cancelled "; };
    listener->OffersFetched = [this] { ++lists; };
    config.PaymentsConfig.Listener = listener;
    config.PaymentsConfig.ErrorHandling = [this](std::int32_t code, const std::string& domain) {
      using Response = PaymentsConfig::ErrorHandlingResponse;
      // Reads `ignored` at each error, so a test can change it in the middle of a run.
      return domain == "practice" && code == ignored ? Response::IgnoreError : Response::None;
    };
    Hub::Create(std::move(config)).Login();
    EXPECT_TRUE(Until([this] { return !Payments().Payouts().empty(); }));
  }
  // Puts a plain bridge back, so that nothing later in the process talks to the shop of this run.
  ~OneRun() override { IAP::BillingBridge::Install(std::make_unique<IAP::BillingBridge>()); }
  void TestBody() override {}

  static PaymentsManager& Payments() { return *Hub::Find<PaymentsManager>(); }
  // Looks in the layer in which PracticeShopWindow::Open shows the dialog.
  WindowInfoPtr Dialog() const { return windows->Peek(Layer("Critical")); }
  bool IsAsked() const { return Dialog() && IsOpen(Dialog()); }
  void Buy(int payout) { Payments().PurchaseOffer(Payments().GetPayoutItem(payout)); }
  void Pay() {
    ASSERT_TRUE(Until([this] { return IsAsked(); }));
    // At the fixed step of 0.02 seconds, 50 frames make one second.
    game.RunFrames(50);  // until the dialog no longer ignores taps
    // OnPay is private, so it is sent by the name under which the window registers it.
    Dialog()->window->Owner().Send("OnPay");
  }
  std::string heard;
  int ignored = 0;  // error code that is hidden from the player
  int lists = 0;    // how often the list of products was fetched
  const engine::time::FixedStep step{0.02f};
};

struct PurchasesTest : testing::Test {
  // Runs once per test and not per OneRun, so that a second run finds the preferences the first
  // one left.
  PurchasesTest() { engine::preferences::DeleteAll(); }

  // Calls the handler of a backend script directly, inside a transaction. The result is copied
  // deeply because it is used after the call has ended.
  Json Script(const std::string& name, const Json& data = Json::Table()) {
    Json result;
    backend.Transact([&](standins::Call& call) {
      call.data = data;
      standins::Routes::Find("SCRIPT " + name)->handler(call);
      result = call.result.DeepCopy();
    });
    return result;
  }
  // Lists the state of each order in the shop, such as "finished paid " for two orders, or an
  // empty string if there are none.
  std::string OrderStates() {
    std::string states;
    const Json orders = Script("shop");
    for (const Json& order : orders.Items()) states += std::string(order["state"].Text()) + " ";
    return states;
  }
  std::int64_t Pearls() {
    std::int64_t count = 0;
    backend.Transact([&](standins::Call& call) {
      call.player = call.players.Find(standins::Players::kFirstUid);
      count = standins::CountGoods(call, "hc");
    });
    return count;
  }
  // Neither list may have an entry: goods that are missing and goods that were given twice both
  // count as errors.
  void ExpectCleanBooks() {
    const Json books = Script("books");
    EXPECT_EQ(books["missing"].Size() + books["twice"].Size(), 0u) << books.ToText();
  }

  standins::Backend backend;
};

TEST_F(PurchasesTest, PurchaseSurvivesIfTheGameEndsAtAnyStep) {
  struct Step {
    const char* name;
    std::function<bool(OneRun&)> isReached;
    // Pearls the player must have gained in the end; 0 also means that the player never pays in
    // this step.
    int pearls;
  };
  const Step steps[] = {
      {"the dialog is open", [](OneRun& run) { return run.IsAsked(); }, 0},
      {"the player has paid", [&](OneRun&) { return OrderStates() == "paid "; }, 80},
      {"the receipt has arrived", [](OneRun& run) { return run.Payments().IsVerifying(); }, 80},
      {"the goods are granted", [&](OneRun&) { return Script("books")["given"].Size() == 1; }, 80},
      {"the shop has finished the order", [&](OneRun&) { return OrderStates() == "finished "; }, 80},
      {"the player has been told", [](OneRun& run) { return run.heard == "101 "; }, 80},
  };
  for (const Step& step : steps) {
    SCOPED_TRACE(step.name);
    // The backend outlives the steps, so the orders of the previous step would otherwise show up
    // in OrderStates.
    backend.SetState("shop", "orders", Json::Table());
    std::int64_t before = 0;
    {
      // The end of this block destroys the run, and so ends the game at the step just reached.
      OneRun run(backend);
      before = Pearls();
      run.Buy(101);
      // Must not lead to a second order: the gain below is 80 pearls, not 160.
      run.Buy(101);  // the second half of a double tap
      if (step.pearls > 0) run.Pay();
      ASSERT_TRUE(run.Until([&] { return step.isReached(run); }));
    }
    // Buys nothing itself. What the shop and the device have kept must be enough to finish the
    // order.
    OneRun next(backend);
    const std::string expected = step.pearls > 0 ? "finished " : "";
    EXPECT_TRUE(next.Until([&] { return OrderStates() == expected && !next.Payments().IsPurchasing(); }));
    EXPECT_EQ(Pearls() - before, step.pearls);
    ExpectCleanBooks();
  }
}

TEST_F(PurchasesTest, PurchasesSurviveWhateverTheShopDoes) {
  OneRun run(backend);
  const std::int64_t before = Pearls();
  const auto isOver = [&] { return !run.Payments().IsPurchasing(); };
  // Tells the shop how to treat the next order, then buys and pays. Clearing `heard` first leaves
  // only the outcome of this purchase in it.
  const auto buy = [&](const char* next) {
    run.heard.clear();
    Script("shop", Json::Table({{"next", next}, {"seconds", 1}}));
    run.Buy(101);
    run.Pay();
  };
  buy("decline");
  EXPECT_TRUE(run.Until(isOver));
  EXPECT_EQ(run.heard, "ID_IAP_FAIL_GENERIC ");
  // The same refusal is now hidden, so PurchaseItem reports a canceled purchase instead of a
  // failed one.
  run.ignored = 2;
  buy("decline");
  EXPECT_TRUE(run.Until(isOver));
  EXPECT_EQ(run.heard, "cancelled ");
  const int lists = run.lists;
  buy("twice");
  // The exact comparison fails if the goods are announced twice. The two declined orders have left
  // no state behind, so only one is listed.
  EXPECT_TRUE(run.Until([&] { return run.heard == "101 " && OrderStates() == "finished " && run.lists > lists; }));

  const Json sold = Script("shop");
  const std::string order(sold.Items()[0]["orderId"].Text());
  backend.SetState("shop", "orders." + order + ".state", "paid");  // the shop doesn't know that the goods were granted
  run.heard.clear();
  // There is no Pay here: the shop still has a paid order, so its reply has no price and no dialog
  // opens.
  run.Buy(101);
  EXPECT_TRUE(run.Until([&] { return run.heard == "ID_ZENTRO_ERROR_UNKNOWN "; })) << "the player must not wait forever";
  EXPECT_TRUE(run.Until([&] { return OrderStates() == "finished "; }));

  buy("pending");
  // A pending order first ends like a canceled one. WatchPending later sees the number of pending
  // orders fall and has everything requested again, which brings the goods.
  EXPECT_TRUE(run.Until([&] { return run.heard == "cancelled "; }));
  EXPECT_TRUE(run.Until([&] { return run.heard == "cancelled 101 " && OrderStates() == "finished finished "; }));

  buy("silent");
  // The payment gets no reply, so PurchaseItem falls through to the canceled case once SendRequest
  // has given up after 30 seconds.
  EXPECT_TRUE(run.Until([&] { return run.heard == "cancelled "; }));
  run.Buy(101);  // the player taps again, and gets what they paid for
  EXPECT_TRUE(run.Until([&] { return OrderStates() == "finished finished finished "; }));
  EXPECT_FALSE(run.IsAsked());
  EXPECT_TRUE(run.Until(isOver));
  // The orders "twice", "pending" and "silent" bring 80 pearls each, 240 in all. The declined
  // orders and the one set back to "paid" add nothing.
  EXPECT_EQ(Pearls() - before, 3 * 80);

  ExpectCleanBooks();

  const Json orders = Script("shop");
  // Refunds the same order twice, but the pearls may be taken back only once: 240 - 80 = 160.
  for (int i = 0; i < 2; ++i) Script("shop", Json::Table({{"refund", orders.Items()[0]["orderId"]}}));
  backend.AddTime(1);
  EXPECT_EQ(Pearls() - before, 2 * 80);
}

}  // namespace
}  // namespace Hux::Zentro
