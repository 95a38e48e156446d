/*
 * Measures the cost of recording telemetry events, matching URLs and counting frames.
 * RecordEventBaseline stores comparable records in a plain vector, so the difference to
 * RecordEvent shows what Telemetry::Event adds. Inputs are prepared outside the timed loops.
 */
#include <benchmark/benchmark.h>

#include "client/core/runtime/Telemetry.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/services/FPSCounter.h"
#include "client/sdk/services/URLManager.h"
#include "engine/core/Time.h"

namespace Hux::Zentro {
namespace {

void RecordEventBaseline(benchmark::State& state) {
  struct Record {
    int time;
    std::string name;
    int value, level;
    engine::Json data;
  };
  const std::string name = "benchmark_loadtimes/loadtimes";
  const engine::Json data = engine::Json::Table({{"a", 1}});
  std::vector<Record> records;
  for (auto _ : state) {
    // Limits the memory used. Clearing keeps the vector's capacity, so growth is paid for only in
    // the first round.
    if (records.size() == 255) records.clear();
    records.push_back({Time::Now(), name, 1, 1, data});
  }
}
BENCHMARK(RecordEventBaseline);

void RecordEvent(benchmark::State& state) {
  const std::string name = "benchmark_loadtimes/loadtimes";
  const engine::Json data = engine::Json::Table({{"a", 1}});
  for (auto _ : state) Telemetry::Event(name, 1, data);
}
BENCHMARK(RecordEvent);

void MatchLastOfThirtyUrlPatterns(benchmark::State& state) {
  URLManager urls;
  // These patterns, from store0 to store28, differ from the requested "store" only at the end of a
  // segment, so just the pattern registered last matches.
  for (int i = 0; i < 29; ++i) urls.Register("/gacha/store" + std::to_string(i) + "/:type/:data", [](const auto&) {});
  int followed = 0;
  urls.Register("/gacha/store/:type/:data", [&](const URLRequest&) { ++followed; });
  for (auto _ : state) urls.HandleUrl("nox://game/gacha/store/gold/big?from=mail", "bench");
  // Keeps a failed match from being reported as a fast one.
  if (followed == 0) state.SkipWithError("the handler was not called");
}
BENCHMARK(MatchLastOfThirtyUrlPatterns);

void CountFrame(benchmark::State& state) {
  const engine::time::FixedStep step{1 / 60.0f};
  // Begun once outside the loop, so that only Update is timed.
  engine::time::BeginFrame();
  FPSCounter counter;
  for (auto _ : state) counter.Update();
}
BENCHMARK(CountFrame);

}  // namespace
}  // namespace Hux::Zentro
