/*
 * Tests the way of pushes from a local server over the socket to managers and route handlers,
 * including acknowledgments, lost connections and logins. PushServer plays the backend on threads
 * of its own, so a mutex guards its state. Inbox records what a manager receives, and Route what a
 * handler of the socket receives. A typical test logs in with fixed replies, sends frames, and
 * runs the world until the effect shows or the wait fails.
 */
#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "standins/backend/ServerWebSocket.h"

namespace Hux::Zentro {
namespace {

using engine::Json;
using testing::AllOf;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

// The backend's end of the push socket.
class PushServer {
 public:
  // The query contains a made-up token, which must not show up in the log lines of the
  // reconnection test.
  std::string Url() const { return "ws" + server_.Url().substr(4) + "/?token=secret"; }

  // Each fragment becomes a frame, the first being the header. Without a connection, nothing is
  // sent.
  void Send(std::initializer_list<std::string_view> fragments) {
    const std::lock_guard lock(mutex_);
    if (socket_) socket_->Send(fragments);
  }
  void Push(const Json& push) { Send({"push", JSON::Stringify(push)}); }
  void Drop() {
    const std::lock_guard lock(mutex_);
    if (socket_) socket_->Close();
  }
  std::vector<std::string> Heard() const {
    const std::lock_guard lock(mutex_);
    return heard_;
  }

 private:
  void Serve(const standins::HttpRequest& request, standins::HttpResponse& answer) {
    // Held during the handshake: a test that sends as soon as the client is connected waits here
    // until the socket is stored.
    std::unique_lock lock(mutex_);
    std::optional<standins::ServerWebSocket> socket = standins::ServerWebSocket::Accept(request, answer);
    // Points to a local variable of this call, so it must be cleared before the call returns.
    socket_ = &*socket;
    // Send, Drop and Heard need the mutex while this thread waits for messages.
    lock.unlock();
    while (const std::optional<std::string> message = socket->NextMessage()) {
      const std::lock_guard heardLock(mutex_);
      heard_.push_back(*message);
    }
    lock.lock();
    // After a reconnection, the pointer may already belong to a newer call, and then stays as it
    // is.
    if (socket_ == &*socket) socket_ = nullptr;
  }

  mutable std::mutex mutex_;
  standins::ServerWebSocket* socket_ = nullptr;
  std::vector<std::string> heard_;
  // Declared last, so that it starts after the members that its threads use, and is destroyed
  // before them.
  standins::HttpServer server_{[this](const auto& request, auto& answer) { Serve(request, answer); }};
};

struct Inbox : Manager {
  void Initialize(const Config&) override {}
  void AsyncOnChannel(const std::string& channel, const std::string& message, const Json& payload) override {
    if (message == "fail") throw std::runtime_error("It failed");
    // For example, "7 one 1" is the message "one" with the payload 1 on the channel of player 7.
    heard.push_back(fmt::format("{} {} {}", channel, message, JSON::Stringify(payload)));
  }
  std::vector<std::string> heard;
};

// OnMessage treats the default id "" like a missing one, so such a push is not acknowledged.
Json To(const char* component, const char* message, const Json& payload = {}, const char* id = "") {
  return Json::Table({{"component", component}, {"message", message}, {"payload", payload}, {"id", id}});
}

struct PushTest : FixedRepliesTest {
  PushTest() {
    config.UsePush = true;
    config.GameComponents = {CreateManager<Inbox>};
    // Shorter than the default second, but long enough to gather the pushes that a test sends in a
    // row.
    config.PushManagerConfig.AckFlush = 300;
    // With an address in the login data, the client does not request "/push/token".
    loginData.Set("push", Json::Table({{"websocket", server.Url()}}));
  }
  static std::vector<std::string>& Heard() { return Hub::Instance()->GetManager<Inbox>()->heard; }

  PushServer server;
};

TEST_F(PushTest, IsProcessedOnceAndAcknowledgedInBatches) {
  Login();
  // The push "p1" comes in a reply first and over the socket later, and both ways share the memory
  // of ids.
  Reply("/any", {}, Json::List({To("Inbox", "one", 1, "p1"), To("Inbox", "none", 0)}));
  EndPoint& endPoint = *Hub::Instance()->ApiEndPoint();
  const int request = endPoint.Service(endPoint.Get("/any"));
  ASSERT_TRUE(Until(world, [&] { return endPoint.IsDone(request); }));
  server.Push(To("Inbox", "one", 1, "p1"));
  // A push whose manager throws and one without a manager are still acknowledged, while null is
  // ignored.
  server.Push(To("Inbox", "fail", {}, "p2"));
  server.Push(To("Nobody", "two", {}, "p3"));
  server.Push({});
  Json last = To("Inbox", "three", Json::List({"a"}), "p4");
  last.Set("channel", "all");
  server.Push(last);
  ASSERT_TRUE(Until(world, [&] { return !server.Heard().empty() && Heard().size() == 3; }));
  EXPECT_THAT(Heard(), ElementsAre("7 one 1", "7 none 0", "all three [\"a\"]"));
  // All four ids leave in one frame. "p1" is listed once, because its repetition came while the
  // first acknowledgment was still waiting.
  EXPECT_THAT(server.Heard(), ElementsAre("push\n[\"p1\",\"p2\",\"p3\",\"p4\"]"));

  server.Push(To("Inbox", "one", 1, "p1"));  // as if the acknowledgment had been lost
  ASSERT_TRUE(Until(world, [&] { return server.Heard().size() == 2; }));
  // The id is remembered but no longer in the list, so it is acknowledged again without a second
  // delivery.
  EXPECT_EQ(server.Heard().back(), "push\n[\"p1\"]");
  EXPECT_EQ(Heard().size(), 3u);
}

TEST_F(PushTest, ArrivesInOrder) {
  Login();
  constexpr int kCount = 2000;
  for (int i = 0; i < kCount; ++i) server.Push(To("Inbox", "number", i));
  ASSERT_TRUE(Until(world, [] { return Heard().size() >= kCount; }));
  for (int i = 0; i < kCount; ++i) ASSERT_EQ(Heard()[i], fmt::format("7 number {}", i));
}

TEST_F(PushTest, IsNotDeliveredToNextPlayer) {
  Login();
  const std::string push = JSON::Stringify(To("Inbox", "late"));
  // No frame runs between this call and the logout, so the push is still deferred when the session
  // ends.
  Hub::Instance()->PushManager->HandleMessage(std::make_shared<ProdderMessage>(
      ProdderMessage::Properties(), std::vector<engine::Bytes>{{push.begin(), push.end()}}));
  Hub::Instance()->Logout();
  uid = 8;
  Login();
  world.RunFrames(2);
  EXPECT_THAT(Heard(), IsEmpty());
}

TEST_F(PushTest, ToAnUnknownComponentIsLoggedWithoutItsPayload) {
  Login();
  // Discards the lines of the login, so that the check sees only the line about the push.
  log.Take();
  Hub::Instance()->PushManager->OnMessage(To("Nobody", "greet", "a letter"));
  EXPECT_THAT(log.Take(), ElementsAre(AllOf(HasSubstr("Nobody"), Not(HasSubstr("letter")))));
}

// ---- Push socket

struct Route : IProdderManagerSubProtocolHandler {
  std::string SubProtocolName() const override { return name; }
  void HandleMessage(std::shared_ptr<const IProdderMessage> message) override {
    // The exception leaves HandleMessage on the socket's thread, and so ends the connection.
    if (message->GetProperty("fail")) throw std::runtime_error("It failed");
    // This thread already holds the registration's lock, so the call relies on that lock being
    // recursive.
    if (message->GetProperty("last")) Hub::Instance()->ProdderManager->DeregisterHandler(*this);
    if (message->GetProperty("slow")) {
      isAtWork = true;
      // Gives up after 2000 short sleeps, so that a failed test ends, too.
      for (int i = 0; i < 2000 && !mayFinish; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
      // Stays at work for a moment after the signal. A deregistration that did not wait would
      // return while `isAtWork` is still true.
      std::this_thread::sleep_for(std::chrono::milliseconds(20));
      isAtWork = false;
    }
    const std::lock_guard lock(mutex);
    messages.push_back(std::move(message));
  }
  void OnProdderManagerConnected() override { events += '+'; }
  void OnProdderManagerDisconnected() override {
    events += '-';
    // NotifyHandlers has to catch this, so that the other handlers are notified and the socket
    // reconnects.
    throw std::runtime_error("a handler failed");
  }

  std::size_t Count() {
    const std::lock_guard lock(mutex);
    return messages.size();
  }
  std::string name = "test";
  std::atomic<bool> isAtWork = false, mayFinish = false;  // a slow message waits for `mayFinish`
  std::mutex mutex;
  std::vector<std::shared_ptr<const IProdderMessage>> messages;
  // Has a '+' for each connection and a '-' for each loss. Unlike the messages, it needs no lock,
  // because both calls come on the main thread.
  std::string events;
};

struct PushSocketTest : PushTest {
  Route route;  // outlives the socket
  ProdderManager& Start() {
    Login();
    ProdderManager& socket = *Hub::Instance()->ProdderManager;
    socket.RegisterHandler(route);
    return socket;
  }
  ~PushSocketTest() override {
    // The logger is static, and may refer to a local variable of the test that has ended.
    ProdderManager::sRemoteLogger = nullptr;
    // The route is destroyed before the base class, so the socket must stop using it here.
    if (Hub* hub = Hub::Instance()) hub->ProdderManager->Dispose();
  }
};

TEST_F(PushSocketTest, DeliversPropertiesAndDataToHandlerOfRoute) {
  Start();
  // The session exists already, so RegisterHandler notifies the route immediately.
  EXPECT_EQ(route.events, "+");
  // A single frame and a route without a handler are skipped, and the connection survives both, as
  // the third message shows.
  server.Send({"test"});
  server.Send({"nobody", "data"});
  // The empty line is skipped. The explicit length keeps the zero byte, at which a plain literal
  // would end.
  server.Send({"test\n\nkey=a=b\nempty=", "first", std::string_view("\0\xff", 2)});
  ASSERT_TRUE(Until(world, [&] { return route.Count() > 0; }));
  const IProdderMessage& message = *route.messages.front();
  EXPECT_EQ(message.GetProperty("key"), "a=b");
  EXPECT_EQ(message.GetProperty("empty"), "");
  EXPECT_EQ(message.GetProperty("other"), std::nullopt);
  ASSERT_EQ(message.DataFrameCount(), 2);
  EXPECT_EQ(engine::AsText(message.GetDataFrame(0)), "first");
  EXPECT_EQ(engine::AsText(message.GetDataFrame(1)), std::string_view("\0\xff", 2));
}

TEST_F(PushSocketTest, NeverCallsDeregisteredHandler) {
  ProdderManager& socket = Start();
  server.Send({"test\nslow=1", "data"});
  ASSERT_TRUE(Until(world, [&] { return route.isAtWork.load(); }));
  Route other;
  other.name = "other";
  socket.RegisterHandler(other);
  socket.DeregisterHandler(other);
  EXPECT_TRUE(route.isAtWork);  // deregistering others does not wait for this handler
  route.mayFinish = true;
  // Returns only when the slow message has been processed, so the next check finds the handler
  // idle.
  socket.DeregisterHandler(route);
  EXPECT_FALSE(route.isAtWork);

  other.name = route.name;
  socket.RegisterHandler(other);
  socket.RegisterHandler(route);          // replaces `other`
  socket.DeregisterHandler(other);        // too late, so `route` stays registered
  server.Send({"test\nlast=1", "data"});  // makes `route` deregister itself
  server.Send({"test", "data"});
  // Travels behind both messages on the same connection, so its arrival proves that they have been
  // dealt with.
  server.Push(To("Inbox", "after"));
  ASSERT_TRUE(Until(world, [&] { return Heard().size() == 1; }));
  // Counts the slow message and the one marked "last", which is recorded although the route
  // deregisters itself during it. The message after that finds no handler.
  EXPECT_EQ(route.Count(), 2u);
}

TEST_F(PushSocketTest, SendsTextsAsTheyAreAndDataAsJson) {
  ProdderManager& socket = Start();
  ASSERT_TRUE(Until(world, [&] { return socket.GetSocketState() == Net::WebSocketState::Open; }));
  socket.Send("test", "a");
  socket.Send("test", std::string("b"));
  socket.Send("test", Json("c"));
  ASSERT_TRUE(Until(world, [&] { return server.Heard().size() == 3; }));
  // The overload for data accepts exactly Json, so a std::string is not converted and gets no
  // quotes.
  EXPECT_THAT(server.Heard(), ElementsAre("test\na", "test\nb", "test\n\"c\""));
}

TEST_F(PushSocketTest, ReconnectsAfterASecondAndLogsNoToken) {
  std::vector<std::string> log;
  // Set before the login, so that the line with the socket's address is checked as well.
  ProdderManager::sRemoteLogger = [&](const std::string& line) { log.push_back(line); };
  ProdderManager& socket = Start();
  float lost = 0, back = 0;
  socket.OnDisconnected += [&] { lost = engine::time::Game(); };
  socket.OnConnected += [&] { back = engine::time::Game(); };
  // Besides the server's drop, a header that Read rejects and an exception of the handler each
  // cost the connection.
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"dropped", [&] { server.Drop(); }},
      {"no route",
       [&] {
         server.Send({"\n", "data"});
       }},
      {"no value",
       [&] {
         server.Send({"test\nkey", "data"});
       }},
      {"a key twice",
       [&] {
         server.Send({"test\na=1\na=2", "data"});
       }},
      {"its handler fails",
       [&] {
         server.Send({"test\nfail=1", "data"});
       }},
  };
  for (const auto& [name, lose] : cases) {
    SCOPED_TRACE(name);
    route.events.clear();
    lose();
    ASSERT_TRUE(Until(world, [&] { return route.events == "-+"; }));
    // Slightly less than the delay of one second, which leaves room for rounding.
    EXPECT_GE(back - lost, 0.99f);
  }
  // A lost socket does not change the manager's state, so the session goes on.
  EXPECT_TRUE(Hub::Instance()->IsConnected());
  EXPECT_THAT(log, Not(IsEmpty()));
  EXPECT_THAT(log, Each(Not(HasSubstr("secret"))));
}

TEST_F(PushSocketTest, DoesNotReconnectWithoutASession) {
  const ProdderManager& socket = Start();
  route.events.clear();
  Hub::Instance()->Logout();
  world.RunFrames(15);
  // The '-' comes from Disconnect, and a '+' would mean that the socket had connected again.
  EXPECT_EQ(route.events, "-");
  EXPECT_EQ(socket.GetSocketState(), Net::WebSocketState::None);
}

TEST_F(PushSocketTest, KeepsAddressIfThereIsNoNewOne) {
  Reply("/push/token", loginData["push"]);
  // Without an address in the login data, Connect requests one. This is the first of the two calls
  // counted below.
  loginData = Json::Table();
  ProdderManager& socket = Start();
  // From now on the reply has no address, so OnToken returns early and leaves the open socket
  // alone.
  Reply("/push/token", {});
  socket.Async("UpdateToken", {});
  ASSERT_TRUE(Until(world, [&] { return Calls("/push/token").size() == 2; }));
  world.RunFrames(5);
  server.Drop();
  // The signs stand for the registration, the drop, and the new connection to the old address.
  EXPECT_TRUE(Until(world, [&] { return route.events == "+-+"; }));
}

// If the account signs in elsewhere during a login, the refused push socket is the only sign of it.
TEST_F(PushSocketTest, RefusedSocketEndsLoginThatNeverConnects) {
  // Never reports a state, so the hub cannot finish connecting.
  struct NeverConnects : SubSystem {
    void Initialize(const Config&) override {}
    void Connect() override {}
    void Disconnect(bool) override {}
    std::string Name() const override { return "NeverConnects"; }
  };
  Hub& hub = Hub::Create(config);
  hub.AddManager<NeverConnects>();
  // Nothing is expected to listen on this port, so the connection is refused.
  loginData.Set("push", Json::Table({{"websocket", "ws://127.0.0.1:1/"}}));
  Reply("/auth/login", Json::Table({{"stoken", "s"}, {"user", Json::Table({{"uid", uid}})}}));
  Reply("/account/data", loginData);
  Reply("/push/token", loginData["push"]);
  hub.Login();
  // The hub keeps asking for a new address, until a reply tells the reason.
  ASSERT_TRUE(Until(world, [&] { return Calls("/push/token").size() == 2; }));
  // A refused socket alone does not end the login.
  EXPECT_EQ(hub.State(), HubState::Connecting);
  ReplyText("/push/token", R"({"err": "^Signed in elsewhere", "result": {"fatal": true}})");
  EXPECT_TRUE(Until(world, [&] { return hub.State() == HubState::Idle; }));
}

TEST_F(PushSocketTest, LoginFailsWithoutAnAddress) {
  Hub::Create(config);
  // No reply names a socket address, so OnToken sets the state Error while the manager is
  // connecting, and the login ends.
  Reply("/auth/login", Json::Table({{"stoken", "s"}, {"user", Json::Table({{"uid", uid}})}}));
  Hub::Instance()->Login();
  EXPECT_TRUE(
      Until(world, [&] { return Calls("/push/token").size() == 1 && Hub::Instance()->State() == HubState::Idle; }));
}

}  // namespace
}  // namespace Hux::Zentro
