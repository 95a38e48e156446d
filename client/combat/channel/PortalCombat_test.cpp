/*
 * Tests the connector against a fake server over a real local socket, and the battle clock with
 * made-up samples. Callbacks append short texts to `events`, and the tests compare that list,
 * which checks order and number as well as content. `RunUntil` updates the connector while it
 * waits, because callbacks other than immediate refusals run only then.
 */
#include <gtest/gtest.h>

#include <functional>
#include <mutex>
#include <optional>

#include "client/combat/channel/CombatHorologist.h"
#include "client/combat/channel/PortalCombatConnector.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/DataForTest.h"
#include "engine/core/Await.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Text.h"
#include "standins/backend/ServerWebSocket.h"

namespace WylGameplay {
namespace {

using engine::Json;
using Events = std::vector<std::string>;

// A fake battle server that records all messages and sends what the test tells it to.
class FakeBattleServer {
 public:
  std::string Url() const { return "ws" + server_.Url().substr(4) + "/battle"; }
  void Send(std::initializer_list<std::string_view> frames) {
    const std::lock_guard lock(mutex_);
    // Without a connection the frames are dropped, so a test must wait in `Connect` before it
    // sends.
    if (socket_) socket_->Send(frames);
  }
  int ConnectionCount() {  // number of connections so far
    const std::lock_guard lock(mutex_);
    return connectionCount_;
  }
  std::vector<Json> Requests() {
    const std::lock_guard lock(mutex_);
    return requests_;
  }

 private:
  void Serve(const standins::HttpRequest& request, standins::HttpResponse& response) {
    std::optional<standins::ServerWebSocket> socket = standins::ServerWebSocket::Accept(request, response);
    std::unique_lock lock(mutex_);
    socket_ = &*socket;
    ++connectionCount_;
    // The loop below waits for messages as long as the connection lasts. Holding the lock
    // meanwhile would block `Send` and `Requests`.
    lock.unlock();
    while (std::optional<std::string> message = socket->NextMessage()) {
      std::string_view text = *message;
      // Takes the first line as the route and leaves the JSON in `text`, which is a view into
      // `message`.
      const std::string_view route = engine::TakeUntil('\n', text);
      const std::lock_guard requestsLock(mutex_);
      if (route == "portal") requests_.push_back(Hux::JSON::Parse(text));
    }
    lock.lock();
    // `socket` is destroyed on return, so `Send` must not find a pointer to it afterwards.
    if (socket_ == &*socket) socket_ = nullptr;  // a newer connection may have replaced it
  }

  std::mutex mutex_;
  standins::ServerWebSocket* socket_ = nullptr;  // the latest connection
  int connectionCount_ = 0;
  std::vector<Json> requests_;
  // Declared last, so that the server is destroyed before the mutex and the lists that `Serve`
  // uses.
  standins::HttpServer server_{[this](const auto& request, auto& response) { Serve(request, response); }};
};

struct PortalCombatTest : testing::Test {
  PortalCombatTest() {
    connector->handleOnConnectionError = Note("lost");
    PortalCombatComms::AttachHandler("news", onNews);
  }
  ~PortalCombatTest() override {
    // Handlers are static and outlive the fixture. If this one stayed, `AttachHandler` would throw
    // in the next test.
    PortalCombatComms::DetachHandler("news", onNews);
    connector->Dispose();
  }

  PortalCombatConnector::OnDone Note(const std::string& what) {
    return [this, what](PortalCombat::enPortalErrorCodes code, const std::string& text) {
      // Gives texts such as "open 0". The message goes to `texts`, so comparisons of events don't
      // depend on its wording.
      events.push_back(what + " " + std::to_string(code));
      if (!text.empty()) texts += text + "\n";
    };
  }
  CombatRequestHandler Reply() {
    return [this](PortalCombat::enPortalErrorCodes code, const std::string&, const Json& sent, const Json& reply) {
      // Gives the code, the "q" of the sent data, and the reply, such as `0 when {"now":3}`. This
      // shows that a reply meets its own request.
      events.push_back(std::to_string(code) + " " + std::string(sent["q"].Text()) + " " + reply.ToText());
    };
  }
  bool RunUntil(const std::function<bool()>& condition) {
    return engine::Await(condition, [&] { connector->UpdateTick(0); });
  }
  void Connect() {
    const int before = server.ConnectionCount();
    connector->CombatConnectionOpen(Hux::Uri(server.Url()), Note("open"));
    // The client may see the open before the server has stored its socket, and a `Send` in between
    // would be lost. The count never falls, so comparing it with `before` also works for a second
    // connection in the same test.
    ASSERT_TRUE(RunUntil([&] { return events == Events{"open 0"} && server.ConnectionCount() > before; }));
    events.clear();
  }

  const engine::LogForTest log;
  const DataForTest data{{"client_config.json", R"({"PortalCombatCommsRequestTimeout": 1})"}};
  FakeBattleServer server;
  Events events;
  std::string texts;
  const std::shared_ptr<PortalCombatConnector> connector = PortalCombatConnector::Create();
  const PortalCombatComms::MessageHandler onNews = [this](const auto&, const Json& news) {
    // Recorded before the throw, so even a failing call leaves an event.
    events.push_back("news " + news.ToText());
    if (news["fails"].Bool()) throw std::runtime_error("it fails");
  };
};

TEST_F(PortalCombatTest, BrokenMessagesDoNotAffectOthers) {
  Connect();
  connector->combatComms.SendRequest("combat-tsc", Json::Table({{"q", "when"}}), Reply());
  ASSERT_TRUE(RunUntil([&] { return !server.Requests().empty(); }));
  const Json request = server.Requests()[0];
  EXPECT_EQ(request["pmsgtype"].Text(), "combat-tsc");
  // The empty line before the route is deliberate: the response must be understood with it too.
  const std::string response = "\nportal\nrequestId=" + std::string(request["requestId"].Text());

  server.Send({"portal\nmessageType=news", R"({"fails":true})"});
  server.Send({"portal\nno value", "{}"});
  server.Send({"portal\nmessageType=news", "[1]"});
  server.Send({"portal\nmessageType=news", "{nonsense"});
  server.Send({"portal", "{}"});
  server.Send({"elsewhere\nmessageType=news", R"({"at":1})"});
  server.Send({"portal\nrequestId=a-stranger", "{}"});
  // Has no type in the first frame; the "msgType" in the data takes its place.
  server.Send({"portal", R"({"msgType": "news", "at":2})"});
  server.Send({response, R"({"now":3})"});
  // Repeats an answered request id, so it must not call the handler again.
  server.Send({response, R"({"now":4})"});
  server.Send({"portal\nmessageType=news\nmore=a=b", R"({"at":5})"});
  // Only four of the eleven messages leave an event. The last one sent is among them, so its
  // arrival shows that those before it have been dealt with.
  ASSERT_TRUE(RunUntil([&] { return events.size() >= 4; }));
  EXPECT_EQ(events, (Events{R"(news {"fails":true})", R"(news {"msgType":"news","at":2})", R"(0 when {"now":3})",
                            R"(news {"at":5})"}));
}

TEST_F(PortalCombatTest, ReportsConnectionResults) {
  connector->CombatConnectionClose(Note("close"));
  connector->CombatConnectionOpen(Hux::Uri("ws://127.0.0.1:1/"), Note("open"));
  connector->CombatConnectionOpen(Hux::Uri(server.Url()), Note("again"));
  ASSERT_TRUE(RunUntil([&] { return events.size() == 3; }));
  // The refusals of "close" and "again" come immediately, before the failure of the first open
  // arrives during an update.
  EXPECT_EQ(events, (Events{"close 5", "again 4", "open 1"}));
  events.clear();

  Connect();
  connector->CombatConnectionClose(Note("close"));
  ASSERT_TRUE(RunUntil([&] { return !events.empty(); }));
  // Empties the list as well, because `Connect` waits for exactly one event.
  EXPECT_EQ(std::exchange(events, {}), Events{"close 0"});

  Connect();
  // Three frames instead of two. The open has already been reported, so the error goes to the
  // "lost" handler.
  server.Send({"portal\nmessageType=news", "{}", "{}"});
  ASSERT_TRUE(RunUntil([&] { return !events.empty(); }));
  EXPECT_EQ(events, Events{"lost 6"});
  EXPECT_NE(texts.find("Envelope has wrong page count: 3"), std::string::npos);
}

TEST_F(PortalCombatTest, RequestsTimeOutWithoutConnection) {
  connector->combatComms.SendRequest("combat-register", Json::Table({{"q", "hello"}}), Reply());
  ASSERT_TRUE(RunUntil([&] { return !events.empty(); }));
  // The request gets code 3, its own data back, and null as the reply.
  EXPECT_EQ(events, Events{"3 hello null"});
}

TEST_F(PortalCombatTest, EachMessageTypeHasOneHandler) {
  EXPECT_THROW(PortalCombatComms::AttachHandler("news", onNews), std::logic_error);
  EXPECT_THROW(PortalCombatComms::DetachHandler("weather", onNews), std::logic_error);
  // Another handler for the same type: nothing is detached, so the next line must still throw.
  PortalCombatComms::DetachHandler("news", [](const auto&, const Json&) {});
  EXPECT_THROW(PortalCombatComms::AttachHandler("news", onNews), std::logic_error);
}

// t0: client sends; t1: server receives; t2: server replies; t3: client receives.
TEST_F(PortalCombatTest, ClockUsesMedianOfThreeSamples) {
  // The adjustment is global state, so it is set to 0 here and again at the end, to keep other
  // tests independent.
  Hux::Time::AdjustCombatTimeOffset(0, /*forceExplicit=*/true);
  CombatHorologist clock(*connector);
  const auto sample = [&](std::int64_t t0, std::int64_t t1, std::int64_t t2, std::int64_t t3) {
    CombatTempoQueryReply tempo;
    tempo.tymQuerySentMillis = t0, tempo.tymQueryReadMillis = t1;
    tempo.tymReplySentMillis = t2, tempo.tymReplyReadMillis = t3;
    clock.AddSample(tempo);
  };
  sample(1000, 1040, 1040, 1080);
  // The server holds this query for 1400 - 1000 = 400 ms.
  sample(1000, 1000, 1400, 1401);  // ignored, because the server took too long
  sample(1000, 995, 995, 1000);
  // Only two samples have counted so far, too few to change the adjustment.
  EXPECT_EQ(Hux::Time::CombatTimeAdjustment(), 0);
  sample(1000, 1012, 1012, 1024);
  EXPECT_EQ(Hux::Time::CombatTimeAdjustment(), 12);
  // Three more samples with other values must not move the adjustment that has been set.
  for (const std::int64_t noise : {3, 9, -2}) sample(1000, 1000 + noise, 1000 + noise, 1000);
  EXPECT_EQ(Hux::Time::CombatTimeAdjustment(), 12);
  Hux::Time::AdjustCombatTimeOffset(0, /*forceExplicit=*/true);
}

}  // namespace
}  // namespace WylGameplay
