/*
 * Connects a real WebSocket to a scripted peer and checks the frames on both sides and the events
 * that the caller sees. Callbacks and peer functions run on other threads and record what happens
 * as text through Report, while the test blocks in WaitFor until the given number of events has
 * come. That number counts from the start of the test, so later waits include the earlier events.
 * Where the socket and the peer both report, the order is open, and the checks ignore it.
 */
#include "client/sdk/hub/net/WebSocket.h"

#include <gmock/gmock.h>

#include "client/core/data/Buffer.h"
#include "client/sdk/hub/net/PeerForTest.h"
#include "engine/core/LogForTest.h"

namespace Hux::Net {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

struct WebSocketTest : testing::Test, Reports {
  WebSocketTest() {
    socket.OnError = [this](const std::string& error) { Report(error); };
    socket.OnClose = [this] { Report("closed"); };
  }
  // Ends the socket's threads while everything that the callbacks use still exists.
  ~WebSocketTest() override { socket.Dispose(); }

  // The query holds a token, which the tests for errors search for in the reported text.
  void Connect(const PeerForTest& peer) { socket.ConnectAsync(Uri("ws://" + peer.server + "/push?t=secret"), "test"); }

  // With 400, a ping follows after 200 ms of silence, and a read times out after 400 ms.
  WebSocket socket{"Test", 400};
};

TEST_F(WebSocketTest, SendsQueuedTextsInFrames) {
  // Pairs of payload size and expected length code, chosen at the borders: up to 125 the code is
  // the size itself, up to 32766 it is 126, and above that 127.
  const std::pair<std::size_t, int> sizes[] = {{0, 0},       {125, 125},   {126, 126},
                                               {32766, 126}, {32767, 127}, {65536, 127}};
  std::string head;
  PeerForTest peer([&](PeerForTest::Connection client) {
    client.Upgrade();
    for (const auto& [size, code] : sizes) {
      const PeerForTest::Frame frame = client.ReadFrame();
      // The final bit 0x80 plus 1 for text.
      EXPECT_EQ(frame.firstByte, 0x81);
      EXPECT_EQ(frame.lengthCode, code);
      EXPECT_EQ(frame.payload, std::string(size, 'x'));
    }
    Report("all came");
    client.WaitForEnd();
  });
  EXPECT_FALSE(socket.SendUTF8("nobody hears it"));
  Connect(peer);
  // The handshake may still be running, but the messages are accepted and must arrive in this
  // order.
  for (const auto& [size, code] : sizes) EXPECT_TRUE(socket.SendUTF8(std::string(size, 'x')));
  EXPECT_THAT(WaitFor(1), ElementsAre("all came"));
  // Still open, because the peer waits for the client to end the connection.
  EXPECT_EQ(socket.State(), WebSocketState::Open);
}

// The example of RFC 6455.
TEST_F(WebSocketTest, AcceptsTheAnswerToItsKey) {
  PeerForTest peer([&](PeerForTest::Connection client) {
    EXPECT_THAT(client.ReadHead(), HasSubstr("Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n"));
    client.Send(
        "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
        "Sec-WebSocket-Accept: s3pPLMBiTxaQ9kYGzzhZRbK+xOo=\r\n\r\n");
    client.WaitForEnd();
  });
  socket.OnConnect = [this] { Report("open"); };
  // The raw key has 16 bytes; the peer sees it in Base64.
  const engine::BytesView key = engine::AsBytes("the sample nonce");
  socket.ConnectAsync(Uri("ws://" + peer.server), "chat", {key.begin(), key.end()});
  EXPECT_THAT(WaitFor(1), ElementsAre("open"));
}

TEST_F(WebSocketTest, SendsAndReceivesBytes) {
  socket.OnData = [this](engine::BytesView bytes) { Report(std::string(engine::AsText(bytes))); };
  PeerForTest peer([&](PeerForTest::Connection client) {
    client.Upgrade();
    // 0x82 is a complete binary message, while 0x01 is a text frame without the final bit, which
    // QueueFrame must not change.
    for (const auto& [head, payload] : {std::pair(0x82, "abc"), {0x82, "ab"}, {0x01, "half"}}) {
      const PeerForTest::Frame frame = client.ReadFrame();
      EXPECT_EQ(frame.firstByte, head);
      EXPECT_EQ(frame.payload, payload);
    }
    // The length is given because the payload contains a zero byte, at which a plain literal would
    // end.
    client.Send({"\x82\x02\0!", 4});
    client.WaitForEnd();
  });
  Connect(peer);
  // Has room for 9 bytes, but only the 2 written ones may be sent.
  Buffer written(9);
  written.WriteBytes(engine::AsBytes("ab"));
  socket.SendBinary(engine::AsBytes("abc"));
  socket.SendBinary(written);
  socket.QueueFrame({.fin = false, .payload = {'h', 'a', 'l', 'f'}});
  EXPECT_THAT(WaitFor(1), ElementsAre(std::string("\0!", 2)));
  EXPECT_LT(socket.TimeSinceLastPing(), 10'000);
}

TEST_F(WebSocketTest, DeliversFramesTogetherAndAnswersPings) {
  socket.OnFrames = [this](const WebSocket::Frames& frames) {
    std::string all;
    for (const WebSocketFrame& frame : frames) all += "|" + std::string(engine::AsText(frame.payload));
    Report(all);
  };
  PeerForTest peer([&](PeerForTest::Connection client) {
    client.Upgrade();
    // A message of three frames, "a", "b" and an empty last one, is interrupted by a ping, and a
    // complete message "c" follows. The literals are split because "\x01a" would be read as the
    // single byte 1A.
    client.Send(
        {"\x01\x01"
         "a"
         "\x89\x03"
         "abc"
         "\x00\x01"
         "b"
         "\x80\x00"
         "\x81\x01"
         "c",
         16});
    const PeerForTest::Frame pong = client.ReadFrame();
    EXPECT_EQ(pong.firstByte, 0x8A);
    EXPECT_EQ(pong.payload, "abc");
    EXPECT_EQ(client.ReadFrame().firstByte, 0x89);  // a ping, after some silence
    // Delays the pong, so that the measured time is at least 5 ms and cannot be mistaken for the
    // initial 0.
    std::this_thread::sleep_for(5ms);
    client.Send({"\x8A\x00", 2});
    client.WaitForEnd();
  });
  Connect(peer);
  // The bar at the end of "|a|b|" stands for the empty last frame; the ping does not appear among
  // the frames.
  EXPECT_THAT(WaitFor(2), ElementsAre("|a|b|", "|c"));
  while (socket.Ping() == 0) std::this_thread::yield();
  EXPECT_GE(socket.Ping(), 5);
}

TEST_F(WebSocketTest, ReportsConnectionErrorsWithoutTheToken) {
  const std::string up = "HTTP/1.1 101 Switching Protocols\r\n", upgrade = "Upgrade: websocket\r\n";
  enum Then { Leaves, Stalls };
  // `frames` is sent after the handshake's answer, then the peer leaves or stalls. "\x81\x05half"
  // announces 5 bytes but brings 4, so the read fails or times out, depending on `then`. The
  // length behind 0x7F is 2^40, far above the limit of 16 MiB, and 0x7E announces 126 bytes or
  // more, which a ping may not have.
  const struct {
    std::string answer = {};  // reply to the handshake; empty: the correct one
    std::string frames = {};
    Then then = Stalls;
    std::string error;
  } cases[] = {
      {.answer = "HTTP/1.1 403 Forbidden\r\n\r\n", .error = "Invalid handshake response: HTTP/1.1 403 Forbidden"},
      {.answer = up + upgrade + "Connection: keep-alive, Upgrade\r\n\r\n",
       .error = "Unknown connection header: keep-alive, Upgrade"},
      {.answer = up + "Connection: Upgrade\r\n\r\n", .error = "Unknown upgrade header: "},
      {.answer = up + upgrade + "Connection: Upgrade\r\nSec-WebSocket-Accept: x\r\n\r\n",
       .error = "Unknown connection accept key x"},
      {.answer = up, .error = "Read Timed out"},
      {.answer = up + EndlessHeaders(), .error = "too many lines"},
      {.answer = up, .then = Leaves, .error = "Read Failed"},
      {.then = Leaves, .error = "[NetWebSocket] Lost connection"},
      {.frames = {"\x88\x00", 2}, .error = "[NetWebSocket] Connection Closed by Server"},
      {.frames = "\x81\x05half", .then = Leaves, .error = "Read Failed"},
      {.frames = "\x81\x05half", .error = "Read Timed out"},
      {.frames = {"\x82\x7F\0\0\1\0\0\0\0\0", 10}, .error = "the frame is too long"},
      {.frames = "\x89\x7E\x01\x01", .error = "control frame not allowed to have payload > 125"},
      {.frames = "\x80\x01x", .error = "[NetWebSocket] Continuation frame without first frame"},
      {.frames = "\x01\x01x", .error = "[NetWebSocket] split frame received when not in frames mode"},
  };
  std::size_t eventCount = 0;
  for (const auto& each : cases) {
    PeerForTest peer([&](PeerForTest::Connection client) {
      if (each.answer.empty()) {
        client.Upgrade();
      } else {
        client.ReadHead();
        client.Send(each.answer);
      }
      client.Send(each.frames);
      if (each.then == Stalls) client.WaitForEnd();
    });
    Connect(peer);
    // Each case adds two events, the error and "closed". The same socket serves all cases, so the
    // last two entries belong to the current one.
    const std::vector<std::string> all = WaitFor(eventCount += 2);
    ASSERT_EQ(all.size(), eventCount) << each.error;
    EXPECT_THAT(all[eventCount - 2], HasSubstr(each.error));
    EXPECT_THAT(all[eventCount - 2], Not(HasSubstr("secret")));
    EXPECT_EQ(all[eventCount - 1], "closed");
    // Holds as soon as "closed" is reported, because the connection is cleared before OnClose is
    // called.
    EXPECT_EQ(socket.State(), WebSocketState::None);
  }
}

TEST_F(WebSocketTest, ReportsUnreachableServer) {
  const std::string server = PeerForTest([](PeerForTest::Connection) {}).server;  // already shut down
  socket.ConnectAsync(Uri("ws://" + server), "");
  EXPECT_THAT(WaitFor(2), ElementsAre("failed to connect " + server, "closed"));
  engine::LogForTest log;
  socket.ConnectAsync(Uri("ws://nobody.invalid"), "");
  // Index 2 is the first event of the second attempt. Port 80 is the default of the ws scheme.
  EXPECT_THAT(WaitFor(4).at(2), "failed to connect nobody.invalid:80");
  // An unknown host is an ordinary failure: it is reported to OnError and must not be logged as
  // well.
  EXPECT_THAT(log.Take(), testing::IsEmpty());
}

TEST_F(WebSocketTest, RejectsUrlWithLineBreaks) {
  std::string heard;
  PeerForTest peer([&](PeerForTest::Connection client) {
    heard = client.ReadHead();
    Report("server heard " + heard);
  });
  // Sent unchanged, this path would end the request line early and add a header of its own. The
  // peer must therefore hear nothing, which the empty text after "server heard " shows.
  socket.ConnectAsync(Uri("ws://" + peer.server + "/a HTTP/1.1\r\nCookie: b"), "");
  EXPECT_THAT(WaitFor(3), testing::UnorderedElementsAre(HasSubstr("white space"), "closed", "server heard "));
}

TEST_F(WebSocketTest, LimitsMessageOfManyFrames) {
  // Without this callback, the first split frame would already end the connection.
  socket.OnFrames = [](const WebSocket::Frames&) {};
  PeerForTest peer([&](PeerForTest::Connection client) {
    client.Upgrade();
    client.Send({"\x01\x00", 2});
    // Two zero bytes are a continuation frame without the final bit and without payload, so this
    // block holds 524288 of them. The limit is reached only because each frame counts with its own
    // size, too.
    const std::string empty(1 << 20, '\0');  // endless frames without any payload
    while (true) client.Send(empty);
  });
  Connect(peer);
  EXPECT_THAT(WaitFor(2), ElementsAre("[NetWebSocket] The message is too long", "closed"));
}

TEST_F(WebSocketTest, ClosesWithoutErrorWhenIdleOrDisposed) {
  std::string last;
  PeerForTest peer([&](PeerForTest::Connection client) {
    client.Upgrade();
    // A frame whose first byte is 0 marks the end of the connection here, so `last` keeps the
    // frame before it.
    for (PeerForTest::Frame frame = client.ReadFrame(); frame.firstByte != 0; frame = client.ReadFrame())
      last = std::to_string(frame.firstByte);
    Report("server saw " + last);
  });
  // Shorter than the 200 ms after which a ping is due, so the connection closes first.
  socket.ActivityTimeout = 100;
  Connect(peer);
  // 136 is 0x88, the final bit plus 8 for close.
  EXPECT_THAT(WaitFor(2), testing::UnorderedElementsAre("closed", "server saw 136"));  // a close frame
  EXPECT_FALSE(socket.SendUTF8("too late"));

  socket.ActivityTimeout = 0;
  socket.OnConnect = [this] { Report("open"); };
  Connect(peer);
  // Waits for "open", so that Dispose meets a connection that is established.
  WaitFor(3);
  socket.Dispose();
  // The five events are "closed" and the peer's report for each connection, and "open" for the
  // second, which leaves no room for an error.
  EXPECT_THAT(WaitFor(5), testing::Contains("closed").Times(2));
}

}  // namespace
}  // namespace Hux::Net
