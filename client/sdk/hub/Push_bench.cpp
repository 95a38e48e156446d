/*
 * Measures how long 10,000 pushes take to reach a manager: first by direct calls with parsed
 * tables, then from a local server through the socket and the frame loop. Both ways use the same
 * pushes and the same counter. In the second, a semaphore lets the timing loop start each round on
 * the server's thread.
 */
#include <benchmark/benchmark.h>

#include <semaphore>
#include <thread>

#include "client/core/data/JSON.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/ProdderManager.h"
#include "client/sdk/hub/PushManager.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/scene/World.h"
#include "standins/backend/ServerWebSocket.h"

namespace Hux::Zentro {
namespace {

using engine::Json;

constexpr int kPushes = 10'000;

// Counts the pushes, and checks that they arrive in order.
struct Counter : Manager {
  void Initialize(const Config&) override {}
  void Async(const std::string& message, const Json& payload) override {
    // Each push must carry the number of pushes counted before it. If 3 is lost, 4 arrives at a
    // count of 3, and the flag stays false from then on.
    isInOrder &= message == "count" && payload["number"].Integer() == count;
    ++count;
  }
  int count = 0;
  bool isInOrder = true;
};

struct BenchHub : Hub {
  // ProdderManager is added before PushManager, whose Initialize registers a handler with it.
  void InitializeComponents() override {
    LoginManager = AddManager<Zentro::LoginManager>();
    ProdderManager = AddManager<Zentro::ProdderManager>();
    PushManager = AddManager<Zentro::PushManager>();
    AddManager<Counter>();
  }
};
REGISTER_CLASS(BenchHub, Hub);

std::vector<std::string> Pushes() {
  std::vector<std::string> pushes;
  for (int i = 0; i < kPushes; ++i) {
    // The ids are the same in each round, but still count as new: 9999 others lie between two
    // uses, far more than the default AckMemory of 100 retains.
    pushes.push_back(JSON::Stringify(Json::Table({{"component", "Counter"},
                                                  {"message", "count"},
                                                  {"payload", Json::Table({{"number", i}, {"entity", "village"}})},
                                                  {"id", "5f0c" + std::to_string(i)}})));
  }
  return pushes;
}

void ReceivePushesBaseline(benchmark::State& state) {
  std::vector<Json> parsed;
  // Parsing happens before the timed loop, so the baseline contains only the calls.
  for (const std::string& push : Pushes()) parsed.push_back(JSON::Parse(push));
  const std::unique_ptr<Manager> counter = std::make_unique<Counter>();
  for (auto _ : state) {
    for (const Json& push : parsed) counter->Async(std::string(push["message"].Text()), push["payload"]);
  }
  state.SetItemsProcessed(state.iterations() * kPushes);
}
BENCHMARK(ReceivePushesBaseline)->Unit(benchmark::kMillisecond)->UseRealTime();

// Measures the whole way from the socket to the manager. The server runs on another core.
void ReceivePushes(benchmark::State& state) {
  const std::vector<std::string> pushes = Pushes();
  std::counting_semaphore<> wanted(0);
  std::atomic<bool> isOver = false;
  const standins::HttpServer server([&](const standins::HttpRequest& request, standins::HttpResponse& answer) {
    if (request.path != "/socket") {
      const std::string url = "ws" + server.Url().substr(4) + "/socket";
      answer.Send(200, JSON::Stringify(Json::Table({{"result", Json::Table({{"websocket", url}})}})));
      return;
    }
    std::optional<standins::ServerWebSocket> socket = standins::ServerWebSocket::Accept(request, answer);
    // Reads what the client sends, such as acknowledgments, and discards it.
    const std::jthread listener([&] {
      while (socket->NextMessage()) continue;
    });
    // Each permit starts one round, except the last, which only wakes the loop to end it.
    for (wanted.acquire(); !isOver; wanted.acquire()) {
      for (const std::string& push : pushes) socket->Send({"push", push});
    }
    // Must come before the end of the scope, which joins the listener: that thread runs until
    // NextMessage returns nothing.
    socket->Close();
  });

  engine::World world;
  Config config;
  config.ApiEndpoint = server.Url();
  config.HubType = engine::Class::Of<BenchHub>();
  Hub& hub = Hub::Create(config);
  hub.OnLoginStateChanged(LoginState::LoggedIn);
  while (!hub.IsConnected()) world.RunFrame();

  Counter& counter = *hub.GetManager<Counter>();
  for (auto _ : state) {
    // Reset before the release, because the numbers of the next round start at 0 again.
    counter.count = 0;
    wanted.release();
    while (counter.count < kPushes) world.RunFrame();
    if (!counter.isInOrder) state.SkipWithError("A push was lost, or came too early");
  }
  state.SetItemsProcessed(state.iterations() * kPushes);
  // Set before the release, because the server checks the flag right after it gets the permit.
  isOver = true;
  wanted.release();
}
BENCHMARK(ReceivePushes)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace Hux::Zentro
