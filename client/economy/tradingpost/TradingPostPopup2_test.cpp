/*
 * Tests both trading post windows and the boat panel against bases that are pushed in as if the
 * server had sent them. Push() has to come before a window or panel is opened, because they read
 * their boats from the player's home base. The tests then tap, push corrections, run frames or
 * move the clock, and compare the outcome. For the newer window, DescribeSelection() condenses the
 * selected boat and its order buttons into a short text.
 */
#include "client/economy/tradingpost/TradingPostPopup2.h"

#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/economy/tradingpost/TradingPostActions.h"
#include "client/economy/tradingpost/TradingPostBoatRow.h"
#include "client/economy/tradingpost/TradingPostCaravanBehaviour.h"
#include "client/economy/tradingpost/TradingPostCaravanUI.h"
#include "client/economy/tradingpost/TradingPostOrderUI.h"
#include "client/economy/tradingpost/TradingPostPopup.h"
#include "client/economy/tradingpost/TradingPostReqRow.h"
#include "client/region/BaseManager.h"
#include "client/rules/data/DataForTest.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/PlayerGoodsTest.h"

namespace {

using Hux::Zentro::Hub;

// A trading post with three boats; its next level adds a fourth. The player has 40 logs.
struct TradingPostWindowTest : PlayerGoodsTest {
  // The managers have to exist before a test calls Push(), which looks up BaseManager to deliver
  // the base.
  TradingPostWindowTest() {
    Hub::Instance()->AddManager<Hux::Zentro::BuffsManager>();
    Hub::Instance()->AddManager<BaseManager>();
    SetItemCount("log", 40);
  }
  // A test may have moved the clock forward. It is shared, so it is set back to the real time for
  // the tests that follow.
  ~TradingPostWindowTest() override { Hux::Time::SetNow(Hux::Time::ToPosixTime(engine::UtcNow())); }

  // Pushes a base whose trading post has these boats. A boat is a pair: the seconds until it is back (0: docked), and
  // the number of logs in each of its two orders.
  static void Push(const std::vector<std::pair<int, int>>& boats) {
    engine::Json caravans = engine::Json::List();
    const std::int64_t now = Hux::Time::NowMS() / 1000;
    for (const auto& [away, logs] : boats) {
      const auto order = engine::Json::Table({{"item", "log"}, {"quantity", logs}});
      // A docked boat gets the time 0, any other the current time plus its seconds. {100, 1}
      // becomes a boat that is back in 100 seconds and has two orders of 1 log.
      caravans.Append(engine::Json::Table({{"boatId", "heron"},
                                           {"availableTS", away ? now + away : 0},
                                           {"orders", engine::Json::List({order, order})}}));
    }
    engine::Json base = Hux::JSON::Parse(R"({"baseId": "b1", "buildingData": [
        {"entityId": "post", "buildingConfigId": "tl_order_01", "level": 1}]})");
    base.Set("tradingPostData", engine::Json::Table({{"caravans", caravans}}));
    // Takes the same way as an update from the server, so open windows are notified as well.
    Hub::Find<BaseManager>()->Async("baseUpdated", base);
  }
  TradingPostPopup2& Open() {
    TradingPostPopup2::Open(LocalPlayerUtils::HomeBase()->BuildingDataForEntityId("post"));
    // Lets the window finish opening before the test looks at it.
    Settle();
    return *windows->Peek(Layer("Popup"))->window->Owner().Get<TradingPostPopup2>();
  }
  // Returns the selected boat and the buttons of its orders, such as "1: Trade Find".
  std::string DescribeSelection() {
    engine::SceneObject& window = windows->Peek(Layer("Popup"))->window->Owner();
    std::string text;
    int index = 0;
    for (const auto* row : Hux::Util::FindAllComponents<TradingPostBoatRow>(&window)) {
      // All selected rows are written down, not just the first, so a second selection by mistake
      // would show up as "0:1:".
      if (row->IsSelected()) text += std::to_string(index) + ":";
      ++index;
    }
    std::vector<TradingPostReqRow*> rows;
    window.GetAllInChildren(rows);
    // The text is empty if no boat is selected and no order row is found, which tests use to check
    // that nothing is on offer.
    for (auto* row : rows) text += " " + TextOf(*Hux::Util::GetObjectExactMatch(&row->Owner(), "OneLine"), "Label1");
    return text;
  }

  // The post "post" starts as tl_order_01, which unlocks three boats. Its upgrade tl_order_02
  // unlocks a fourth, so the window has a row for a boat that is still locked.
  const DataForTest rules{
      {"Items.json",
       R"({"sc": {"id": "sc", "faction": "All"}, "log": {"id": "log", "faction": "All", "calculatedValue": 1}})"},
      {"BuildingConfigs.json", R"({
        "tl_order_01": {"id": "tl_order_01", "Level": 1, "BuildingType": "Order", "UpgradesTo": "tl_order_02"},
        "tl_order_02": {"id": "tl_order_02", "Level": 2, "BuildingType": "Order"},
        "kovant_order_01": {"id": "kovant_order_01", "Level": 1, "BuildingType": "Order", "UpgradesTo": "tl_order_02"}
      })"},
      {"TradingPostBuildingConfig.json", R"({"tl_order_01": {"id": "tl_order_01", "unlocks": ["a", "b", "c"]},
                                             "kovant_order_01": {"id": "kovant_order_01", "unlocks": ["a", "b", "c"]},
                                             "tl_order_02": {"id": "tl_order_02", "unlocks": ["a", "b", "c", "d"]}})"},
      {"TradingPostCaravansUnlocks.json", R"({"a": {"boatId": "heron"}, "b": {"boatId": "b"}, "c": {"boatId": "c"},
                                              "d": {"boatId": "d"}})"},
      {"rush_costs.json", R"({"CostCurves": {"Default": [{"t": 1, "cost": 5}, {"t": 7200, "cost": 120}]}})"},
      {"global_values.json",
       R"({"TradingPostHCToSCMultiplier": 20, "TradingPostAdditionalRewards": {"Order": ["sc"]}})"}};
};

TEST_F(TradingPostWindowTest, SelectsFirstDockedBoatAndUpdatesButtonsWithInventory) {
  // Boat 0 is away, so boat 1 is the first to be selected. The 40 logs in stock are just enough
  // for each of its orders; each is judged by itself, not by the sum of 80.
  Push({{100, 1}, {0, 40}, {0, 41}});
  Open();
  EXPECT_EQ(DescribeSelection(), "1: Trade Trade");
  // One log fewer than each order needs turns both buttons from Trade to Find.
  SetItemCount("log", 39);
  game.RunFrames(2);
  EXPECT_EQ(DescribeSelection(), "1: Find Find");

  std::vector<TradingPostBoatRow*> rows;
  windows->Peek(Layer("Popup"))->window->Owner().GetAllInChildren(rows);
  // Three boats of the current level and the locked one of level 2.
  ASSERT_EQ(rows.size(), 4u);
  EXPECT_EQ(TextOf(rows[3]->Owner(), "StatusLabel"), "From level 2 on");
  // Boat 0 is away and boat 3 is locked, so neither tap may move the selection.
  for (const int tapped : {0, 3}) {
    TapOn(rows[tapped]->Owner());
    EXPECT_EQ(DescribeSelection(), "1: Find Find") << "boat " << tapped << " is unavailable and must not be selected";
  }
  TapOn(rows[2]->Owner());
  EXPECT_EQ(DescribeSelection(), "2: Find Find");
}

TEST_F(TradingPostWindowTest, OlderWindowShowsTheOrdersOfAllDockedBoats) {
  Push({{0, 1}, {300, 2}, {0, 3}, {0, 4}});
  TradingPostPopup::Open(LocalPlayerUtils::HomeBase()->BuildingDataForEntityId("post"));
  Settle();
  std::vector<TradingPostOrderUI*> orders;
  windows->Peek(Layer("Popup"))->window->Owner().GetAllInChildren(orders);
  // Three docked boats with two orders each make 6. The boat that is away for 300 seconds shows
  // its countdown instead.
  EXPECT_EQ(orders.size(), 6u);
}

TEST_F(TradingPostWindowTest, DoubleTapOnTheLastOrderDoesNotCallTheBoatBack) {
  Push({{0, 1}});
  auto* panel = Show<TradingPostCaravanUI>("UI/SharedComponents/TradingPost/TradingPostCaravanUI");
  int ledToStore = 0;  // the player has no pearls
  // There is no window here, as the panel can do without one.
  const TradingPostCaravanUI::InitData boat{.Boat = {"post", 0}, .OnHCDeficit = [&] { ++ledToStore; }};
  panel->InitCaravan(boat);
  // The boat leaves between the two taps, so the price appears where the order was and the pause
  // begins.
  Push({{300, 1}});
  panel->InitCaravan(boat);
  panel->OnBuyButtonClicked();
  // The tap falls into the pause, so the panel does not even check whether the player can pay.
  EXPECT_EQ(ledToStore, 0);
  // Long enough for the pause to end. The same tap now counts and leads to the store.
  game.RunFrames(40);
  panel->OnBuyButtonClicked();
  EXPECT_EQ(ledToStore, 1);
}

TEST_F(TradingPostWindowTest, DoubleTapOnThePriceOfABoatDeliversNothing) {
  // The order needs 41 logs and the player has 40, so a tap that gets through opens the popup for
  // missing goods.
  Push({{300, 41}});
  auto* panel = Show<TradingPostCaravanUI>("UI/SharedComponents/TradingPost/TradingPostCaravanUI");
  const TradingPostCaravanUI::InitData boat{.Boat = {"post", 0}};
  panel->InitCaravan(boat);
  // The opposite case: the boat returns, and the orders appear where the price was.
  Push({{0, 41}});
  panel->InitCaravan(boat);
  auto* order = panel->Owner().GetInChildren<TradingPostOrderUI>();
  order->OnClicked();  // offers to buy the missing log
  EXPECT_FALSE(windows->Peek(Layer("Modal")));
  game.RunFrames(40);
  order->OnClicked();
  EXPECT_TRUE(windows->Peek(Layer("Modal")));
}

TEST_F(TradingPostWindowTest, NextBoatIsSelectedAfterOneLeaves) {
  Push({{0, 1}, {0, 2}, {300, 3}});
  TradingPostPopup2& window = Open();
  EXPECT_EQ(DescribeSelection(), "0: Trade Trade");
  // Boat 0 has left and boat 1 is away for 30 seconds, so all three are away once the pause is
  // over.
  Push({{600, 9}, {30, 2}, {300, 3}});  // the last order is delivered, but the window has not been notified yet
  window.RequirementProgressChange(true);
  // Few enough frames to stay within the 2 seconds that the window waits after a redeemed boat.
  game.RunFrames(5);
  EXPECT_EQ(DescribeSelection(), "") << "no boat may be selected while the departing one is paying out";
  game.RunFrames(180);
  EXPECT_EQ(DescribeSelection(), "") << "no boat may be selected while all are away";
  // 60 seconds bring back boat 1, which needed 30, but not the others, which need 600 and 300.
  Hux::Time::SetNow(Hux::Time::Now() + 60);
  game.RunFrames(5);
  EXPECT_EQ(DescribeSelection(), "1: Trade Trade") << "a boat must be selected as soon as it is back";
}

TEST_F(TradingPostWindowTest, NextBoatIsSelectedAfterAnotherWindowCoveredThisOne) {
  AddWindow("Popup", "Purse");
  Push({{0, 1}, {0, 2}, {300, 3}});
  TradingPostPopup2& window = Open();
  Push({{600, 9}, {0, 2}, {300, 3}});
  window.RequirementProgressChange(true);
  // Opens in the same layer and covers the trading post while it is still waiting to select the
  // next boat.
  windows->Open(Layer("Popup"), "Purse");
  Settle();
  EXPECT_FALSE(window.Owner().IsActive());
  windows->CloseTop(Layer("Popup"));
  Settle();
  // The wait must lead to a selection although the window was inactive for a while. How long that
  // takes is left open, so the test polls.
  EXPECT_TRUE(Until([&] { return DescribeSelection() == "1: Trade Trade"; }));
}

TEST_F(TradingPostWindowTest, ShowsServerCorrections) {
  Push({{0, 1}, {0, 50}, {0, 3}});
  Open();
  // Boat 0 stays docked but now asks for 50 logs, more than the 40 in stock. The window has to
  // replace its rows, not just keep the selection.
  Push({{0, 50}, {0, 1}, {0, 3}});
  game.RunFrames(5);
  EXPECT_EQ(DescribeSelection(), "0: Find Find");
  // Now the selected boat itself is away, so the selection moves on to boat 1, whose orders of 1
  // log can be delivered.
  Push({{60, 50}, {0, 1}, {0, 3}});
  game.RunFrames(5);
  EXPECT_EQ(DescribeSelection(), "1: Trade Trade");
  Hub::Find<BaseManager>()->Async("baseUpdated", Hux::JSON::Parse(R"({"baseId": "b1", "buildingData": []})"));
  Settle();
  EXPECT_FALSE(windows->Peek(Layer("Popup"))) << "the popup must close when the trading post is gone";
}

TEST_F(TradingPostWindowTest, RushedBoatIsFoundByItsIndexAlone) {
  Create("Boat")->Add<TradingPostCaravanBehaviour>();
  // The event carries default values and no base has been pushed, so the handler must cope with a
  // boat that it cannot match to a post.
  EXPECT_NO_THROW(ReactiveViewLayer::Dispatcher::Dispatch(CaravanRushed{}));
}

}  // namespace
