/*
 * Runs the endpoint against a local peer that drops the first connection and answers one call on
 * the second. The test drives frames and Update itself, since timers and queued callbacks depend
 * on them.
 */
#include "client/sdk/hub/WebSocketEndPoint.h"

#include <gmock/gmock.h>

#include "client/sdk/hub/net/PeerForTest.h"
#include "engine/core/Await.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace Hux::Zentro {
namespace {

using namespace std::chrono_literals;
using Net::PeerForTest;

// Makes the protected Update callable from the test.
struct EndPointForTest : WebSocketEndPoint {
  using WebSocketEndPoint::Update, WebSocketEndPoint::WebSocketEndPoint;
};

TEST(WebSocketEndPointTest, CallsProceduresAndReconnects) {
  engine::World world;
  std::atomic<int> heads = 0;
  PeerForTest peer([&](PeerForTest::Connection client) {
    client.Upgrade();
    if (++heads == 1) return;  // the first connection is lost
    client.ReadFrame();
    // Answers call number 1 with no error and the result "done".
    client.SendText(R"([1,1,null,"done"])");
    client.WaitForEnd();
  });
  EndPointForTest endPoint("ws://" + peer.server, {.KeepAlive = true});
  const auto runUntil = [&](const std::function<bool()>& isSo) {
    EXPECT_TRUE(engine::Await(isSo, [&] {
      world.RunFrame();
      endPoint.Update();
    }));
  };
  // No call has been made yet, so the second connection can come only from the KeepAlive timer,
  // about a second after the loss.
  runUntil([&] { return heads == 2; });
  EXPECT_EQ(heads, 2);

  std::string answer;
  const auto mainThread = std::this_thread::get_id();
  endPoint.RPC("work", {}, [&](const std::string& error, const engine::Json& result) {
    EXPECT_EQ(std::this_thread::get_id(), mainThread);
    answer = error + std::string(result.Text());
  });
  runUntil([&] { return !answer.empty(); });
  EXPECT_EQ(answer, "done");
  EXPECT_THAT(endPoint.Get("/a")->url(), testing::StartsWith("http://" + peer.server + "/a"));
}

}  // namespace
}  // namespace Hux::Zentro
