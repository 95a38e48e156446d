/*
 * Tests the path of a message from the backend or a direct call, through TickerManager and the
 * surface queue, to the text in the bar, and the path of a countdown to TickerStore. The fixture
 * builds a hub with an events manager and a world, then creates the manager. Tests feed events
 * with Tell, let time pass with CollectMessages and compare what the bar showed. Time runs in
 * fixed steps, so the expected messages follow from counting seconds.
 */
#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/kernel/ApparatusForTest.h"
#include "client/kernel/CogManager.h"
#include "client/rules/data/DataForTest.h"
#include "client/sdk/events/EventsManager.h"
#include "client/sdk/hub/AutoRefreshingController.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/ui/hud/tickers/TickerManager.h"
#include "client/ui/hud/tickers/TickerStore.h"
#include "client/ui/hud/tickers/TickerUI.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/WorldActions.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Time.h"

namespace {

using engine::Json;
using Hux::Time;
using Hux::Zentro::EventsManager;
using Hux::Zentro::Hub;
using ReactiveViewLayer::Dispatcher;
using testing::ElementsAre;
using testing::IsEmpty;

// A player who looks at the map, while the backend reports events.
struct TickerTest : KitTest, WylCommon::ApparatusForTest {
  struct EventHub : Hub {
    void InitializeComponents() override {
      AutoRefreshingController = AddManager<Hux::Zentro::AutoRefreshingController>();
      AddManager<Hux::Zentro::EventsManager>();
      AddManager<WorldManager>()->SetPrimaryContinentContext(ClientContinentForTest());
    }
  };

  TickerTest() {
    // Static, because the constructor runs for each test but the class is to be registered once.
    static const engine::Registration<EventHub, Hub> registration;
    Hux::Zentro::Config config;
    config.ApiEndpoint = "http://localhost";  // never called
    config.HubType = engine::Class::Of<EventHub>();
    Hub::Create(config);
    ReactiveViewLayer::ViewStateTracker::Instance()->Push(ReactiveViewLayer::ViewState::GameMode::World);
    TickerManager::Initialize();
    bar = TickerManager::Instance()->Owner().Find("Camera/TickerWidget")->Get<TickerUI>();
  }
  // A test may move the clock with SetNow; the next one must start from the real time again.
  ~TickerTest() override { Time::SetNow(Time::ToPosixTime(engine::UtcNow())); }

  // Returns an event that has just begun and ends in an hour.
  static Json Event(const char* id, const char* tickers) {
    // The argument supplies the ticker sections as a JSON object. The common fields are set
    // afterwards and replace fields of the same name.
    Json event = Hux::JSON::Parse(tickers);
    for (const auto& [name, value] :
         Json::Table({{"_id", id},
                      {"eventtype", "challenge"},
                      {"state", "Running"},
                      {"start", Time::Now() - 1},
                      {"end", Time::Now() + 3600},
                      {"final", Time::Now() + 3700},
                      {"messaging", Json::Table({{"name", "Spoils"}, {"long", "Win them"}})}})
             .Members()) {
      event.Set(std::string(name), value);
    }
    return event;
  }
  static void Tell(const Json& events) {
    // Counts through all tests of the process, so no two calls send the same check value.
    static int check = 0;
    Events().OnData(Json::Table({{"check", std::to_string(++check)}, {"events", events}}), [](bool) {});
    // Makes the manager run InitializeTickerManager, after the events have been handed over.
    Dispatcher::Dispatch(WorldReady());
  }
  static EventsManager& Events() { return *Hub::Find<EventsManager>(); }
  static std::string Countdown() {
    const auto& ticker = TickerStore::Instance().GetState()->highestPriorityTicker;
    return ticker ? ticker->eventId : "";
  }
  std::string Shown() const {
    // The label keeps its text after the bar has closed, so the text counts only while the label
    // is active.
    const auto& header = *Hux::Util::FindComponent<toolkit::Label>(&bar->Owner(), "Header");
    return header.Owner().IsActiveInHierarchy() ? header.Text() : "";
  }
  // Returns the messages that the bar shows during this time.
  std::vector<std::string> CollectMessages(int seconds) {
    std::vector<std::string> messages;
    // Looks once per frame and records changes. A message already visible at the start is left
    // out, and one that stays for several frames is recorded once: "", "a", "a", "", "a" gives two
    // entries.
    for (std::string before = Shown(); seconds > 0; --seconds) {
      game.RunFrames(1);
      // The queue is ticked by hand here, after the frame.
      queue.Cog_UpdateTickMain(cogs, 0);
      const std::string now = Shown();
      if (!now.empty() && now != before) messages.push_back(now);
      before = now;
    }
    return messages;
  }

  // These members are built before the constructor body runs, so the rules, the queue and the time
  // step exist when it creates the manager.
  const DataForTest rules{{"ave.json", "{}"}};
  WylCommon::CogManager cogs{*this};
  UISurfaceQueueManager queue;
  TickerUI* bar = nullptr;
  // One frame lasts one second, which lets CollectMessages count frames as seconds.
  const engine::time::FixedStep step{1};
};

// The 3590 seconds have room for five announcements, 600 seconds apart. Priority 0 comes before
// priority 2, the message with recurrence 1 drops out after its first turn, and neither the
// negative priority nor the empty message appears.
TEST_F(TickerTest, EventsAreAnnouncedInTurnEveryTenMinutes) {
  Tell(Json::List({Event("a", R"({"cadencetickers": {"late": {"message": "late", "priority": 2},
                                                     "never": {"message": "never", "priority": -1}}})"),
                   Event("b", R"({"cadencetickers": {"1": {"message": "often", "priority": 0},
                                                     "2": {"message": "once", "priority": 0, "recurrence": 1},
                                                     "3": {"message": ""}}})")}));
  EXPECT_THAT(CollectMessages(590), IsEmpty());
  EXPECT_THAT(CollectMessages(3000), ElementsAre("often", "once", "late", "often", "late"));
}

// Two announcements fit into the first 1300 seconds and three more into the next 1800. The added
// a2 goes to the end of the order a1, b1, c1, and the turn is kept: c1 follows b1, then come a2
// and a1. Starting over would show a1 first.
TEST_F(TickerTest, LaterAnnouncementsOfAnEventWaitForTheirTurn) {
  const Json b = Event("b", R"({"cadencetickers": {"1": {"message": "b1"}}})");
  const Json c = Event("c", R"({"cadencetickers": {"1": {"message": "c1"}}})");
  Tell(Json::List({Event("a", R"({"cadencetickers": {"1": {"message": "a1"}}})"), b, c}));
  EXPECT_THAT(CollectMessages(1300), ElementsAre("a1", "b1"));
  Tell(Json::List({Event("a", R"({"cadencetickers": {"1": {"message": "a1"}, "2": {"message": "a2"}}})"), b, c}));
  Events().OnEventUpdated(Events().GetEventById("a"));
  EXPECT_THAT(CollectMessages(1800), ElementsAre("c1", "a2", "a1"));
}

TEST_F(TickerTest, DismissedCountdownDoesNotReturn) {
  const auto countdownOf = [](int seconds) {
    return R"({"persistenttickers": {"CountdownToEnd": {"timeoffset": )" + std::to_string(seconds) + "}}}";
  };
  Json soon = Event("soon", countdownOf(3600).c_str());
  Json next = Event("next", countdownOf(4000).c_str());
  // Now "soon" ends 3000 seconds from now and "next" 3600, so "soon" is shown first although it
  // comes later in the list. The offset of "not yet" covers only the last 60 seconds before its
  // end.
  soon.Set("end", Time::Now() + 3000);
  const Json all = Json::List({next, soon, Event("not yet", countdownOf(60).c_str())});
  Tell(all);
  CollectMessages(2);
  EXPECT_EQ(Countdown(), "soon");
  Dispatcher::Dispatch(RemovePersistentTicker{"soon", "CountdownToEnd"});
  EXPECT_EQ(Countdown(), "next");
  // The same events arrive again and must not bring the removed countdown back.
  Tell(all);
  CollectMessages(2);
  EXPECT_EQ(Countdown(), "next");
  // Past the end of all three events.
  Time::SetNow(Time::Now() + 3700);
  CollectMessages(2);
  EXPECT_EQ(Countdown(), "") << "a countdown that is over must disappear";
}

TEST_F(TickerTest, DoubleTapDismissesOnlyOneTicker) {
  TickerManager::Instance()->CreateAvETicker("first", "1");
  TickerManager::Instance()->CreateAvETicker("second", "2");
  // Has the id of the message before it, which is still waiting, and so takes its place.
  TickerManager::Instance()->CreateAvETicker("in place of the second", "2");
  EXPECT_THAT(CollectMessages(3), ElementsAre("first"));
  const auto dismiss = [&] { Hux::Util::GetObjectExactMatch(&bar->Owner(), "IgnoreButton")->Send("OnClick"); };
  dismiss();
  // Arrives while the bar is closing, when OnClickIgnore returns early. It must not cost the
  // player the waiting message.
  dismiss();
  EXPECT_THAT(CollectMessages(4), ElementsAre("in place of the second"));
}

// A message that arrives during a cinematic is kept, not dropped, and appears once the cinematic
// data has been reset.
TEST_F(TickerTest, NoTickersDuringCinematics) {
  Dispatcher::Dispatch(WylApp::CinematicStarted{"cinematic"});
  TickerManager::Instance()->CreateAvETicker("news", "1");
  EXPECT_THAT(CollectMessages(3), IsEmpty());
  Dispatcher::Dispatch(WylApp::ResetCinematicData());
  EXPECT_THAT(CollectMessages(3), ElementsAre("news"));
}

TEST_F(TickerTest, NewsWaitsForTheEndOfABattle) {
  using ReactiveViewLayer::ViewState;
  auto* seen = ReactiveViewLayer::ViewStateTracker::Instance();
  // The battle holds tickers back in two ways, by the view state and by the pause of the queue.
  // Both are lifted below before the message is expected.
  seen->Push(ViewState::GameMode::Combat);
  const int battle = queue.PauseQueue(900);
  TickerManager::Instance()->CreateAvETicker("news", "1");
  EXPECT_THAT(CollectMessages(3), IsEmpty());
  seen->Push(ViewState::GameMode::World);
  queue.Finish(battle);
  EXPECT_THAT(CollectMessages(3), ElementsAre("news"));
}

TEST_F(TickerTest, WideMessageRunsThroughTheBar) {
  // Hides the one-second step of the fixture. At 300 units a second a frame moves the text by 15
  // units, which is why the checks below allow 20.
  const engine::time::FixedStep step{0.05f};
  const std::string wide(120, 'W');
  bar->Initialize({"", "", {.Message = wide, .DurationOverride = 100}});
  auto& header = *Hux::Util::FindComponent<toolkit::Label>(&bar->Owner(), "Header");
  const auto left = [&] { return header.Owner().LocalPosition().x; };
  EXPECT_EQ(left(), 350) << "a wide message must come in from the right";
  float farthest = 350, last = 350;
  // Runs while the text moves left and stops at the first frame in which it has jumped back. Then
  // farthest holds the last position before the jump.
  for (; left() <= last; game.RunFrames(1)) farthest = last = left();
  EXPECT_NEAR(farthest + header.PrintedSize().x, -350, 20) << "it must begin again once its end has left the bar";
  EXPECT_NEAR(left(), 350, 20);

  // Also replaces a message that is still running.
  bar->Initialize({"", "", {"short", ""}});
  EXPECT_EQ(left(), -350);
  // 55 frames are 2.75 seconds, just under the default 3. Another 20 make 3.75, which is beyond
  // the 3 seconds and the 0.3 of the closing motion.
  game.RunFrames(55);
  EXPECT_EQ(Shown(), "short");
  game.RunFrames(20);
  EXPECT_EQ(Shown(), "");
}

}  // namespace
