/*
 * Measures, with Google Benchmark, what events cost: advancing their state each frame, parsing
 * their JSON text, and building event objects from parsed JSON. The generated test data is made
 * before each timed loop, so that only the loop's body counts. The baseline does a bare time
 * comparison per event; the difference between it and the advancing benchmark is the cost of the
 * events themselves.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>
#include <rapidjson/document.h>

#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/events/EventsEvent.h"

namespace Hux::Zentro {
namespace {

// Returns `count` events as JSON, which last an hour and have ten prizes each.
std::string Events(int count) {
  std::string prizes, events;
  // Prize i needs 10 * i points, so the thresholds run from 10 to 100.
  for (int i = 1; i <= 10; ++i) {
    prizes += fmt::format(R"({}{{"pgrid": "m{}", "points": {}, "prizes": [{{"t": "inv", "n": "sc", "q": 100}}]}})",
                          i > 1 ? "," : "", i, 10 * i);
  }
  const int now = Time::Now();
  for (int i = 0; i < count; ++i) {
    // Each event began 10 seconds ago and ends in an hour, so no end falls into a normal run.
    // Doubled braces are fmt's escape for single ones.
    events += fmt::format(
        R"({}{{"_id": "e{}", "eventtype": "challenge", "state": "Running", "start": {}, "end": {}, "final": {},
        "messaging": {{"name": "Spoils", "long": "Win them"}}, "milestones": {{"items": [{}]}}}})",
        i > 0 ? "," : "", i, now - 10, now + 3600, now + 3660, prizes);
  }
  return fmt::format(R"({{"check": "{}", "events": [{}]}})", count, events);
}

// The baseline for the next benchmark, which measures the cost of each frame in which nothing changes.
void AdvanceTwentyEventsBaseline(benchmark::State& state) {
  // 20 matches the number of events in the next benchmark; change both together.
  const std::vector<int> times(20, Time::Now() + 3600);
  for (auto _ : state) {
    const int now = Time::Now();
    for (const int time : times) benchmark::DoNotOptimize(now > time);
  }
}
BENCHMARK(AdvanceTwentyEventsBaseline);

void AdvanceTwentyEvents(benchmark::State& state) {
  std::vector<std::shared_ptr<EventsEvent>> events;
  for (const engine::Json& event : JSON::Parse(Events(20))["events"].Items()) {
    events.push_back(EventsEvent::CreateEvent(event));
  }
  for (auto _ : state) {
    const int now = Time::Now();
    for (const auto& event : events) benchmark::DoNotOptimize(event->AdvanceState(now));
  }
}
BENCHMARK(AdvanceTwentyEvents);

void ParseFiftyEvents(benchmark::State& state) {
  const std::string text = Events(50);
  for (auto _ : state) {
    // The document is created inside the loop, so its allocation and release are measured too.
    rapidjson::Document parsed;
    parsed.Parse(text.c_str());
    benchmark::DoNotOptimize(parsed);
  }
}
BENCHMARK(ParseFiftyEvents);

void ReadFiftyEvents(benchmark::State& state) {
  const engine::Json events = JSON::Parse(Events(50));
  for (auto _ : state) {
    for (const engine::Json& event : events["events"].Items())
      benchmark::DoNotOptimize(EventsEvent::CreateEvent(event));
  }
}
BENCHMARK(ReadFiftyEvents);

}  // namespace
}  // namespace Hux::Zentro
