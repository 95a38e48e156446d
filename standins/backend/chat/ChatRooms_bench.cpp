/*
 * Two benchmarks share one timed loop, which starts a reading thread for each client, sends a
 * round of lines through a callback and joins the threads. One callback posts through ChatRooms,
 * the other writes straight to the open sockets, so the gap between the results shows what the
 * chat server adds. All clients must be listening before the loop begins, because a round waits
 * for each of them to see its last line.
 */
#include <arpa/inet.h>
#include <benchmark/benchmark.h>
#include <fmt/format.h>
#include <sys/socket.h>

#include <memory>
#include <mutex>
#include <set>
#include <thread>

#include "client/core/data/JSON.h"
#include "engine/core/Text.h"
#include "engine/platform/TemporaryFolder.h"
#include "standins/backend/Backend.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/HttpServer.h"

// Measures how long it takes until 8 clients have received 1,000 messages: once from the chat server, which stores each
// message first, and once as bare bytes.
namespace standins {
namespace {

using engine::Json;

constexpr int kClients = 8, kMessages = 1000;
constexpr std::string_view kText = "Who has seen my other boot? It was here before the flood.";

// Searches the raw bytes without parsing frames. This works because servers send frames unmasked,
// and the handshake offers no extension, so they cannot be compressed.
class Reader {
 public:
  Reader(const std::string& url, const std::string& path) : peer_(Connect(url), nullptr) {
    peer_.Write(engine::AsBytes(
        fmt::format("GET {} HTTP/1.1\r\nHost: 127.0.0.1\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
                    "Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\nSec-WebSocket-Version: 13\r\n"
                    "Sec-WebSocket-Protocol: {}\r\n\r\n",
                    path, ChatRooms::kProtocol)));
    ReadUntil("\r\n\r\n");
  }
  void Join() {
    const std::string call = R"([0,1,"join",["general--1",{}]])";
    // 0x81 starts a complete text frame; the mask bit with the length and a four-byte mask follow.
    // The call has 30 characters, so the second byte is 0x80 | 30 = 158, and the cast makes fmt
    // write that byte instead of its digits. This form allows at most 125 characters.
    peer_.Write(
        engine::AsBytes(fmt::format("\x81{}{}{}", static_cast<char>(0x80 | call.size()), std::string(4, '\0'), call)));
    ReadUntil("[1,1,");
  }
  void ReadUntil(std::string_view text) {
    while (!engine::ContainsText(peer_.received, text) && peer_.Receive()) {
      // Keeps as many of the last bytes as `text` has, so that a match split between two reads is
      // still found.
      if (peer_.received.size() > 1 << 16) peer_.received.erase(0, peer_.received.size() - text.size());
    }
    peer_.received.clear();
  }

 private:
  static int Connect(const std::string& url) {
    const sockaddr_in address{.sin_family = AF_INET,
                              .sin_port = htons(static_cast<std::uint16_t>(std::stoi(url.substr(url.rfind(':') + 1)))),
                              .sin_addr = {htonl(INADDR_LOOPBACK)},
                              .sin_zero = {}};
    const int connection = socket(AF_INET, SOCK_STREAM, 0);
    if (connect(connection, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) != 0)
      throw std::runtime_error("cannot connect to the chat server");
    return connection;
  }
  Peer peer_;
};

// Each round ends when all clients have read its last message.
void MeasureRounds(benchmark::State& state, std::vector<std::unique_ptr<Reader>>& readers, const auto& say) {
  int round = 0;
  for (auto _ : state) {
    const std::string last = fmt::format("The end of {}.", round);
    ++round;
    std::vector<std::thread> threads;
    for (const auto& reader : readers) threads.emplace_back([&] { reader->ReadUntil(last); });
    // Starts at 1 because the closing line completes the count: 999 + 1 = 1,000.
    for (int i = 1; i < kMessages; ++i) say(kText);
    say(last);
    for (std::thread& thread : threads) thread.join();
  }
  state.SetItemsProcessed(state.iterations() * kMessages);
}

void SendThousandMessagesToEightPlayers(benchmark::State& state) {
  // Declared before the backend, and so destroyed after it, since the backend's state is in this
  // folder.
  const engine::TemporaryFolder folder;
  Backend backend({.state = folder.Path()});
  std::vector<std::unique_ptr<Reader>> readers;
  for (int i = 0; i < kClients; ++i) {
    std::string token;
    backend.Transact([&](Call& call) {
      token = call.players.BeginSession(call.players.Create("device", fmt::format("bench{}", i)));
    });
    readers.push_back(std::make_unique<Reader>(backend.Url(), "/chat?t=" + token));
    readers.back()->Join();
  }
  MeasureRounds(state, readers, [&](std::string_view text) {
    backend.Transact([&](Call& call) { call.Get<ChatRooms>().PostMessage(call, 4, "general--1", text); });
  });
}
BENCHMARK(SendThousandMessagesToEightPlayers)->Unit(benchmark::kMillisecond)->UseRealTime();

void SendThousandMessagesToEightPlayersBaseline(benchmark::State& state) {
  std::mutex mutex;
  std::set<ServerWebSocket*> sockets;
  const HttpServer server([&](const HttpRequest& request, HttpResponse& answer) {
    std::optional<ServerWebSocket> socket = ServerWebSocket::Accept(request, answer, ChatRooms::kProtocol);
    {
      // Released before the wait below; otherwise no other client could register, and nothing
      // could be sent.
      const std::lock_guard lock(mutex);
      sockets.insert(&*socket);
    }
    while (socket->NextMessage()) continue;
    // The set points to this handler's local socket, so the entry must go before the handler
    // returns.
    const std::lock_guard lock(mutex);
    sockets.erase(&*socket);
  });
  std::vector<std::unique_ptr<Reader>> readers;
  for (int i = 0; i < kClients; ++i) readers.push_back(std::make_unique<Reader>(server.Url(), "/"));
  // A Reader is ready once the handshake is answered, which can be before the handler has added
  // its socket. Without this wait, the first round could leave out a client, whose thread would
  // then miss the last line.
  const auto isComplete = [&] {
    const std::lock_guard lock(mutex);
    return sockets.size() >= kClients;
  };
  while (!isComplete()) std::this_thread::yield();
  const std::string padding(260, ' ');  // as long as the sender, time and so on of a real message
  MeasureRounds(state, readers, [&](std::string_view text) {
    const std::lock_guard lock(mutex);
    for (ServerWebSocket* socket : sockets) socket->Send({padding, text});
  });
  readers.clear();
}
BENCHMARK(SendThousandMessagesToEightPlayersBaseline)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace standins
