/*
 * Runs a real TalkWebSocket against a scripted server on this machine and compares the exact text
 * of the messages. Scripts run on the server's thread and most callbacks on the socket's, so both
 * pass their findings to the test's thread through Reports. The expected IDs rely on a new socket
 * counting its calls from 1.
 */
#include "client/sdk/hub/net/TalkWebSocket.h"

#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "client/sdk/hub/net/PeerForTest.h"
#include "engine/core/Await.h"

namespace Hux::Net {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;

struct TalkWebSocketTest : testing::Test, Reports {
  TalkWebSocketTest() {
    socket.OnError = [](const std::string&) {};
  }
  // Ends the socket while Reports, the base class that its callbacks write to, still exists.
  ~TalkWebSocketTest() override { socket.Dispose(); }

  void Connect(const PeerForTest& peer) { socket.ConnectAsync(Uri("ws://" + peer.server), "test"); }
  void Call(const std::string& name) {
    // Copies the name, because the callback outlives this call. An empty error leaves two spaces
    // in the report, as in "add:  {"sum":2}".
    socket.RPC(name, engine::Json::List({1}), [=, this](const std::string& error, const engine::Json& result) {
      Report(name + ": " + error + " " + JSON::Stringify(result));
    });
  }

  TalkWebSocket socket;
};

TEST_F(TalkWebSocketTest, CallsServerAndGetsResults) {
  PeerForTest peer([&](PeerForTest::Connection client) {
    client.Upgrade();
    EXPECT_EQ(client.ReadFrame().payload, R"([0,1,"add",[1]])");
    EXPECT_EQ(client.ReadFrame().payload, R"([0,2,"fail",[1]])");
    client.SendText("no message");
    // The second call is answered first, to show that the ID and not the order selects the
    // callback. So "fail" is also the first report.
    client.SendText(R"([1,2,"not today",null])");
    client.SendText(R"([1,1,null,{"sum":2}])");
    client.SendText(R"([1,1,null,{"sum":3}])");  // ignored, because the call already has its result
    client.WaitForEnd();
  });
  Connect(peer);
  // The calls don't wait for the handshake, so they must be kept until the server can take them.
  Call("add");
  Call("fail");
  EXPECT_THAT(WaitFor(2), ElementsAre("fail: not today null", R"(add:  {"sum":2})"));
}

TEST_F(TalkWebSocketTest, ReleasesCallbackOnDispatchingThread) {
  constexpr int kCalls = 300;
  PeerForTest peer([](PeerForTest::Connection client) {
    client.Upgrade();
    for (int i = 1; i <= kCalls; ++i) {
      client.ReadFrame();
      // The server's own count equals the call's ID, because the socket is new and the calls
      // arrive in order.
      client.SendText(fmt::format("[1,{},null,null]", i));
    }
    client.WaitForEnd();
  });
  Connect(peer);
  Deferred replies(8);
  std::vector<std::shared_ptr<int>> held;
  std::size_t answered = 0;
  for (int i = 0; i < kCalls; ++i) {
    const auto& each = held.emplace_back(std::make_shared<int>());
    // The callback holds a copy of the pointer, so the use count is 2 while the callback exists
    // and 1 once it is destroyed.
    socket.RPC(
        "a", {}, [&answered, each](const std::string&, const engine::Json&) { ++answered; }, replies);
  }
  std::size_t free = 0;
  const auto areAllAnswered = [&] { return answered == held.size(); };
  EXPECT_TRUE(engine::Await(areAllAnswered, [&] {
    replies.Dispatch();
    // Callbacks run only within Dispatch, on this thread, so `answered` needs no lock. Each one
    // counted must already be destroyed here, not at some later time on the socket's thread.
    for (; free < answered; ++free) EXPECT_EQ(held[free].use_count(), 1);
  }));
}

TEST_F(TalkWebSocketTest, RespondsToCallsOnlyIfExpected) {
  std::vector<std::string> answers;
  PeerForTest peer([&](PeerForTest::Connection client) {
    client.Upgrade();
    client.SendText(R"([0,7,"double",[4]])");
    answers.push_back(client.ReadFrame().payload);
    // Type 2 wants no answer. If call 8 got one, the next frame read would be that instead of the
    // answer to call 9.
    client.SendText(R"([2,8,"double",[5]])");
    client.SendText(R"([0,9,"fail",[]])");
    answers.push_back(client.ReadFrame().payload);
    // Reported only after both answers are stored, so the test's thread doesn't read the vector
    // while the script still changes it.
    Report("answered");
    client.WaitForEnd();
  });
  socket.OnRPC = [](const std::string& name, const engine::Json& args, const TalkWebSocket::Respond& respond) {
    if (name == "double") respond("", args.Items()[0].Integer() * 2);
    if (name == "fail") respond("it failed", {});
  };
  Connect(peer);
  EXPECT_THAT(WaitFor(1), ElementsAre("answered"));
  EXPECT_THAT(answers, ElementsAre("[1,7,null,8]", R"([1,9,"it failed",null])"));
}

TEST_F(TalkWebSocketTest, AllowsResponseAfterEndOfSocket) {
  PeerForTest peer([](PeerForTest::Connection client) {
    client.Upgrade();
    client.SendText(R"([0,7,"later",[]])");
    client.WaitForEnd();
  });
  TalkWebSocket::Respond answer;
  {
    TalkWebSocket shortLived;
    shortLived.OnRPC = [&](const std::string& name, const engine::Json&, const TalkWebSocket::Respond& respond) {
      // Stored before the report, so that it is set once WaitFor returns.
      answer = respond;
      Report(name);
    };
    shortLived.ConnectAsync(Uri("ws://" + peer.server), "test");
    ASSERT_THAT(WaitFor(1), ElementsAre("later"));
  }
  // The socket is already destroyed. The test passes if this call has no effect.
  answer("", 1);
}

TEST_F(TalkWebSocketTest, PendingCallsFailWhenConnectionEnds) {
  // The first message has three parts instead of four, the second an ID that is no number. With
  // the empty one, the script just returns, which closes the connection.
  const std::pair<std::string, std::string> cases[] = {
      {"[1,1,null]", "wstalk exception: "},
      {R"([1,"x",null,null])", "wstalk exception: "},
      {"", "[NetWebSocket] Lost connection"},
  };
  std::size_t callCount = 0;
  for (const auto& [message, error] : cases) {
    PeerForTest peer([&](PeerForTest::Connection client) {
      client.Upgrade();
      // Both calls must have arrived before the connection ends, so that both are pending.
      client.ReadFrame();
      client.ReadFrame();
      if (message.empty()) return;
      client.SendText(message);
      client.WaitForEnd();
    });
    Connect(peer);
    Call("a");
    Call("b");
    // Reports add up over the rounds, to 2, 4 and 6, so the last two belong to this round. They
    // come in the order of the call IDs, "a" before "b".
    const std::vector<std::string> all = WaitFor(callCount += 2);
    ASSERT_EQ(all.size(), callCount);
    EXPECT_THAT(all[callCount - 2], HasSubstr("a: " + error));
    EXPECT_THAT(all[callCount - 1], HasSubstr("b: " + error));
  }
  Call("c");  // without a connection
  EXPECT_THAT(WaitFor(callCount + 1).back(), "c: Lost connection null");
}

}  // namespace
}  // namespace Hux::Net
