/*
 * Measures how long a backend takes to answer one request over a loopback connection, and how long
 * it takes to run a batch of scheduled events. Both kinds of benchmark start from the same world,
 * which CreateWorld writes in one transaction to a fresh temporary folder. The two request
 * benchmarks differ only in the route they post to, so the gap between them is the cost of
 * changing and saving state.
 */
#include <arpa/inet.h>
#include <benchmark/benchmark.h>
#include <fmt/format.h>
#include <sys/socket.h>

#include "engine/core/Text.h"
#include "engine/platform/TemporaryFolder.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"

namespace standins {
namespace {

using engine::Json;

constexpr int kSectors = 64, kEntities = 80, kEvents = 1000;

std::string NameOf(std::int64_t sector) { return fmt::format("sector-{}", sector); }

void Expire(Call&) {}

// Changes as much as sending an army does: the player and one sector. Also schedules an event.
void March(Call& call) {
  // The request's number picks the sector, so successive requests spread over the world: number 70
  // changes entity 7 of sector 70 % 64 = 6.
  Json army = call.state[NameOf(call.data["number"].Integer() % kSectors)]["entities"][7];
  army.Set("ts", call.NowMS());
  // Cancelling the event of the previous march keeps at most one pending event for each sector, so
  // the queue does not grow with the iterations. On a sector's first march "due" is absent and
  // reads as 0.
  call.Cancel(army["due"].Integer());
  army.Set("due", call.Later(3600, Expire));
  FindOrAddTable(call.player, "account.inventory").Set("sc", call.NowMS() % 1000);
}

void DoNothing(Call&) {}

const Routes routes({{"POST /bench/march", March}, {"POST /bench/nothing", DoNothing}, {"EVENT bench-expire", Expire}});

// Creates a world of 2 MB and 1,000 future events.
void CreateWorld(Backend& backend) {
  backend.Transact([](Call& call) {
    for (int sector = 0; sector < kSectors; ++sector) {
      Json entities = Json::List();
      for (int i = 0; i < kEntities; ++i) {
        const Json hex = Json::Table({{"q", i}, {"r", sector}});
        entities.Append(Json::Table({{"eid", fmt::format("A-{}-{}", sector, i)},
                                     {"uid", 1001 + i},
                                     {"t", 1},
                                     {"lvl", 12},
                                     {"pn", "A player's name"},
                                     {"ts", call.NowMS()},
                                     {"pos", Json::Table({{"prev", hex}, {"next", hex}, {"prevTS", call.NowMS()}})},
                                     {"att", std::string(200, 'x')}}));
      }
      call.state[NameOf(sector)].Set("entities", entities);
    }
    // The events fall due one second apart, from 86,400 to 87,399 seconds ahead, so none of them
    // is due while requests are measured.
    for (int i = 0; i < kEvents; ++i) call.Later(86'400 + i, Expire);
  });
}

// Sends requests on one connection, each after the reply to the previous one.
void MeasureRequest(benchmark::State& state, const std::string& path) {
  // Declared before the backend, so that the folder outlives it.
  const engine::TemporaryFolder folder;
  Backend backend({.state = folder.Path(), .signatures = Backend::Signatures::Off});
  CreateWorld(backend);
  std::string token;
  backend.Transact([&](Call& call) { token = call.players.BeginSession(call.players.Create("device", "bench")); });
  const sockaddr_in address{.sin_family = AF_INET,
                            .sin_port = htons(std::stoi(backend.Url().substr(backend.Url().rfind(':') + 1))),
                            .sin_addr = {htonl(INADDR_LOOPBACK)},
                            .sin_zero = {}};
  const int connection = socket(AF_INET, SOCK_STREAM, 0);
  if (connect(connection, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) != 0)
    throw std::runtime_error("cannot connect");
  Peer peer(connection, nullptr);
  int number = 0;
  for (auto _ : state) {
    // A new nonce for each iteration keeps the backend from taking a request for a repetition.
    const std::string body = fmt::format(R"({{"nonce":"n{0}","number":{0}}})", number++);
    peer.Write(
        engine::AsBytes(fmt::format("POST {}?stoken={} HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Length: {}\r\n\r\n{}",
                                    path, token, body.size(), body)));
    while (!peer.received.ends_with('}') && peer.Receive()) continue;
    // The handlers set no result, so a reply that does not end in an empty one means that the
    // request failed, and its time must not count.
    if (!engine::ContainsText(peer.received, R"("result":{}})")) state.SkipWithError(peer.received.c_str());
    // A leftover brace would end the next wait before its reply has arrived.
    peer.received.clear();
  }
  state.SetItemsProcessed(state.iterations());
}

void HandleRequest(benchmark::State& state) { MeasureRequest(state, "/bench/nothing"); }
// Real time, because this thread spends much of a round trip waiting, which CPU time would leave
// out.
BENCHMARK(HandleRequest)->Unit(benchmark::kMicrosecond)->UseRealTime();

void HandleRequestThatChangesTheWorld(benchmark::State& state) { MeasureRequest(state, "/bench/march"); }
BENCHMARK(HandleRequestThatChangesTheWorld)->Unit(benchmark::kMicrosecond)->UseRealTime();

void RunThousandEvents(benchmark::State& state) {
  for (auto _ : state) {
    // Events run only once, so each iteration needs a new world, whose creation is not timed.
    state.PauseTiming();
    const engine::TemporaryFolder folder;
    Backend backend({.state = folder.Path()});
    CreateWorld(backend);
    state.ResumeTiming();
    // Thirty days reach well past the last event.
    backend.AddTime(30 * 86'400);
  }
  state.SetItemsProcessed(state.iterations() * kEvents);
}
BENCHMARK(RunThousandEvents)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace standins
