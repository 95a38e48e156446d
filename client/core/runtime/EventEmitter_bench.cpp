/*
 * Compares one emission to ten listeners with ten plain virtual calls to listeners of the same
 * kinds. Both benchmarks pass 3 to a fresh set from TenListeners, so the difference in time is
 * what the emitter adds: its locks, the search for the name and the call through each handler.
 */
#include <benchmark/benchmark.h>

#include <thread>

#include "client/core/runtime/EventEmitter.h"

namespace Hux {
namespace {

struct Listener {
  virtual ~Listener() = default;
  virtual void OnScored(int points) = 0;
};
struct Adder final : Listener {
  long total = 0;
  void OnScored(int points) override { total += points; }
};
struct Counter final : Listener {
  long total = 0;
  void OnScored(int) override { ++total; }
};

std::vector<std::unique_ptr<Listener>> TenListeners() {
  std::vector<std::unique_ptr<Listener>> listeners;
  for (int i = 0; i < 5; ++i) {
    listeners.push_back(std::make_unique<Adder>());
    listeners.push_back(std::make_unique<Counter>());
  }
  return listeners;
}

// The standard library uses atomic reference counts only once a program has a second thread. The client has many, so
// the benchmark needs one too.
const std::jthread second([] {});

void EmitToTenListenersBaseline(benchmark::State& state) {
  const auto listeners = TenListeners();
  for (auto _ : state) {
    for (const auto& listener : listeners) listener->OnScored(3);
    // Makes the compiler assume that the totals are read here; otherwise it could merge the
    // additions of several rounds.
    benchmark::ClobberMemory();
  }
}
BENCHMARK(EmitToTenListenersBaseline);

void EmitToTenListeners(benchmark::State& state) {
  const auto listeners = TenListeners();
  EventEmitter emitter;
  // These events come first, so the search for "Scored" compares five other names before it finds
  // its own.
  for (const char* other : {"Begun", "Paused", "Resumed", "Won", "Ended"}) emitter.On(other, Action<>([] {}));
  for (const auto& listener : listeners) emitter.On("Scored", Action<int>(listener.get(), &Listener::OnScored));
  for (auto _ : state) {
    // The int fits Action<int> exactly, so this measures the path without engine::Value.
    emitter.Emit("Scored", 3);
    benchmark::ClobberMemory();
  }
}
BENCHMARK(EmitToTenListeners);

}  // namespace
}  // namespace Hux
