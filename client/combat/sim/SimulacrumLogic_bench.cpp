#include <benchmark/benchmark.h>
#include <time.h>

#include <algorithm>
#include <deque>

#include "client/combat/sim/RuntimeForTest.h"

// What runs a battle's simulation, without the simulation.
namespace WylCombatSim {
namespace {

// One logic frame, beside a queue of records under a mutex.
void MakeAndTakeFrame(benchmark::State& state) {
  DepotFramePool pool;
  SimContextKnob knob(nullptr, pool, 0, nullptr, SimBridge::SIMCTXT_Combat_Local, nullptr);
  for (auto _ : state) {
    knob.PRODUCING_IncludeReadyFrame(knob.PRODUCING_GetEmptyFrameForLogicProcessing(-1));
    knob.CONSUMING_NoticeSetAsCurrentFrame(*knob.CONSUMING_GetGameplayFrame());
  }
  knob.DiscardingKnob();
}
void MakeAndTakeRecordOfDeque(benchmark::State& state) {
  std::mutex mutex;
  std::deque<SimLogicStruct> records;
  for (auto _ : state) {
    {
      const std::lock_guard lock(mutex);
      benchmark::DoNotOptimize(records.emplace_back());
    }
    const std::lock_guard lock(mutex);
    records.pop_front();
  }
}
BENCHMARK(MakeAndTakeFrame);
BENCHMARK(MakeAndTakeRecordOfDeque);

// How long the main thread waits for the think lock while frames are made one after the other: the 99th of 100.
void WaitForThinkLock(benchmark::State& state) {
  RuntimeForTest runtime;
  SimContextKnob& knob = runtime.Begin();
  std::vector<double> waits;
  for (auto _ : state) {
    while (SimLogicFrame* frame = knob.CONSUMING_GetGameplayFrame()) knob.CONSUMING_NoticeSetAsCurrentFrame(*frame);
    const auto start = std::chrono::steady_clock::now();
    const std::lock_guard thinking(runtime.thread());
    waits.push_back(std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count());
  }
  std::ranges::sort(waits);
  state.counters["99% below us"] = waits[waits.size() * 99 / 100];
}
BENCHMARK(WaitForThinkLock)->Unit(benchmark::kMicrosecond);

// How much of a core a battle takes whose frames wait for the screen.
void IdleThread(benchmark::State& state) {
  RuntimeForTest runtime;
  runtime.Begin();
  runtime.FiveWait();
  const auto cpuSeconds = [] {
    timespec time{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
  };
  const double before = cpuSeconds();
  for (auto _ : state) std::this_thread::sleep_for(std::chrono::seconds(1));
  state.counters["% of a core"] = 100 * (cpuSeconds() - before) / static_cast<double>(state.iterations());
}
BENCHMARK(IdleThread)->Iterations(2)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace WylCombatSim
