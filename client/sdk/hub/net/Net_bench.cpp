/*
 * Times two paths through the network code against local peers: HTTP requests on a kept
 * connection, next to libcurl, and a stream of fragmented WebSocket messages. Each benchmark sets
 * up its connections outside the timed loop or checks that they were reused. Completion and frame
 * handlers report back to the measuring thread, which waits by polling.
 */
#include <benchmark/benchmark.h>
#include <curl/curl.h>

#include "client/sdk/hub/net/PeerForTest.h"
#include "client/sdk/hub/net/WebRequest.h"
#include "client/sdk/hub/net/WebSocket.h"
#include "engine/core/Stream.h"

// Measures connections on this machine, with a server that does nothing but respond.
namespace Hux::Net {
namespace {

using Clock = std::chrono::steady_clock;

double Seconds(Clock::duration time) { return std::chrono::duration<double>(time).count(); }

// A request over a reused connection, from its start until its body has been read. `timesLibcurl` compares it with the
// same exchange by libcurl; the two take turns.
void SendRequest(benchmark::State& state) {
  const auto answerAll = [](PeerForTest::Connection client) {
    while (!client.ReadHead().empty()) client.Send("HTTP/1.1 200 OK\r\nContent-Length: 13\r\n\r\n{\"result\":{}}");
  };
  // Separate peers let each client's connections be counted on their own.
  PeerForTest peer(answerAll), other(answerAll);
  const std::unique_ptr<CURL, void (*)(CURL*)> curl(curl_easy_init(), curl_easy_cleanup);
  curl_easy_setopt(curl.get(), CURLOPT_URL, ("http://" + other.server + "/util/ping").c_str());
  // Discards the body, which libcurl would otherwise print. Returning less than the full size
  // would make the transfer fail.
  curl_easy_setopt(
      curl.get(), CURLOPT_WRITEFUNCTION, +[](char*, size_t size, size_t count, void*) { return size * count; });
  double ours = 0, theirs = 0;
  for (auto _ : state) {
    Clock::time_point end;
    const auto request = std::make_shared<WebRequest>("http://" + peer.server + "/util/ping");
    request->OnComplete = [&](WebRequest& answer) {
      std::uint8_t block[4096];
      while (answer.responseStream() && answer.responseStream()->Read(block) > 0) continue;
      // Taken in the handler, so the polling interval of 100 microseconds below does not add to
      // the measured time.
      end = Clock::now();
    };
    const auto begin = Clock::now();
    request->Start();
    while (!request->isDone()) std::this_thread::sleep_for(std::chrono::microseconds(100));
    state.SetIterationTime(Seconds(end - begin));
    ours += Seconds(end - begin);

    const auto otherBegin = Clock::now();
    curl_easy_perform(curl.get());
    theirs += Seconds(Clock::now() - otherBegin);
  }
  // A ratio of total times: 300 microseconds against 200 gives 1.5, and below 1 means faster than
  // libcurl.
  state.counters["timesLibcurl"] = ours / theirs;
  // A second connection would mix the cost of connecting into the times.
  if (peer.connections != 1 || other.connections != 1) state.SkipWithError("a connection was not kept");
}
BENCHMARK(SendRequest)->UseManualTime()->Unit(benchmark::kMicrosecond);

// Messages of two frames, as on the push socket.
void ReceiveWebSocketFrames(benchmark::State& state) {
  constexpr int kBatch = 10'000;
  std::string batch;
  for (int i = 0; i < kBatch; ++i) {
    // A text frame that is not final, with 4 bytes, then a final continuation with 0x64 = 100
    // bytes. With two header bytes each, a message takes 108 bytes.
    batch += std::string("\x01\x04push\x80\x64", 8) + std::string(100, 'x');
  }
  std::atomic<int> wantedCount = 0, receivedCount = 0;
  PeerForTest peer([&](PeerForTest::Connection client) {
    client.Upgrade();
    // Sends one batch whenever the benchmark raises wantedCount: at 10,000 wanted and 0 sent it
    // sends once, then yields until 20,000 are wanted. A negative count ends the loop.
    for (int sentCount = 0; wantedCount >= 0;) {
      if (sentCount < wantedCount) {
        client.Send(batch);
        sentCount += kBatch;
      } else {
        std::this_thread::yield();
      }
    }
  });
  WebSocket socket("Bench", 10'000);
  // Counts one for each call, so the loop below relies on one call per message, not per frame.
  socket.OnFrames = [&](const WebSocket::Frames&) { ++receivedCount; };
  socket.ConnectAsync(Uri("ws://" + peer.server), "");
  while (socket.State() != WebSocketState::Open) std::this_thread::yield();
  for (auto _ : state) {
    wantedCount += kBatch;
    while (receivedCount < wantedCount) std::this_thread::yield();
  }
  state.SetItemsProcessed(state.iterations() * kBatch);
  // Releases the server from its loop before the socket goes.
  wantedCount = -1;
  socket.Dispose();
}
BENCHMARK(ReceiveWebSocketFrames)->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Hux::Net
