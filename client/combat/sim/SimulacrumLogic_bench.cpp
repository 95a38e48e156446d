#include <benchmark/benchmark.h>
#include <time.h>

#include <algorithm>
#include <deque>

#include "client/combat/session/CombatStateManager.h"
#include "client/combat/session/DeployBarManager.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/session/SimEventDispatcher.h"
#include "client/combat/sim/RuntimeForTest.h"

// Benchmarks of the runtime around the battle simulation, without the simulation itself.
namespace WylCombatSim {
namespace {

std::unique_ptr<SimLogicFrame> FullFrame() {
  auto frame = std::make_unique<SimLogicFrame>();
  frame->simBlob.entitiesSnapshot.m_numEntityInfos = EntitiesSnapshot::MAX_ENTITIES;
  frame->simBlob.simEventInfo.m_numSimEvents = SimEventInfo::MAX_NUM_EVENTS;
  PlayerFrameDataInfo& players = frame->simBlob.playerFrameDataInfo;
  players.m_numPlayers = players.m_numLoadouts = 2;
  for (int i = 0; i < 2; ++i) {
    players.m_playerUnitUpgrades[i].numIds = PlayerUnitUpgradeInfo::MAX_UNITS;
    for (int unit = 0; unit < PlayerUnitUpgradeInfo::MAX_UNITS; ++unit) {
      players.m_playerUnitUpgrades[i].levels[unit] = {WylCommon::HashUtils::sGenHash(std::to_string(unit)), 3, 1};
    }
  }
  return frame;
}

// Measures passing one logic frame from the simulation to the screen, compared to a queue of records under a mutex.
void PassFrame(benchmark::State& state) {
  DepotFramePool pool;
  SimContextKnob knob(nullptr, pool, 0, nullptr, SimBridge::SIMCTXT_Combat_Local, nullptr);
  for (auto _ : state) {
    knob.PRODUCING_IncludeReadyFrame(knob.PRODUCING_GetEmptyFrameForLogicProcessing(-1));
    knob.CONSUMING_NoticeSetAsCurrentFrame(*knob.CONSUMING_GetGameplayFrame());
  }
  knob.DiscardingKnob();
}
void PassFrameBaseline(benchmark::State& state) {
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
BENCHMARK(PassFrame);
BENCHMARK(PassFrameBaseline);

// Measures what the main thread does with a frame full of entities, without the views, compared to a copy of the
// record.
void ApplyFrame(benchmark::State& state) {
  RuntimeForTest runtime;
  WylCommon::CogManager& cogs = runtime.cogs;
  cogs.CogMgr_RegisterCog<WylGameplay::PlayerManager>(WylCommon::WANT_None);
  cogs.CogMgr_RegisterCog<WylGameplay::CombatStateManager>(WylCommon::WANT_None);
  cogs.CogMgr_RegisterCog<WylGameplay::DeployBarManager>(WylCommon::WANT_None);
  cogs.CogMgr_RegisterCog<WylGameplay::SimEventDispatcher>(WylCommon::WANT_None);
  SimContextKnob& knob = runtime.Begin();
  auto& players = *cogs.CogMgr_GetCog<WylGameplay::PlayerManager>();
  for (int i = 0; i < 2; ++i) players.AddPlayer(knob, 1001 + i, i, 100, static_cast<SimBridge::Side>(i));
  const auto frame = FullFrame();
  const std::initializer_list<IApplySimLogic*> listeners = {cogs.CogMgr_GetCog<WylGameplay::CombatStateManager>(),
                                                            cogs.CogMgr_GetCog<WylGameplay::DeployBarManager>(),
                                                            cogs.CogMgr_GetCog<WylGameplay::SimEventDispatcher>()};
  for (auto _ : state) {
    players.ApplyLogicSnapshot(knob, *frame);
    for (IApplySimLogic* listener : listeners) listener->SimLogic_ApplyForeLogicSnapshot(knob, *frame);
  }
}
void CopyRecord(benchmark::State& state) {
  const auto frame = FullFrame();
  const auto copy = std::make_unique<SimLogicStruct>();
  for (auto _ : state) {
    *copy = frame->simBlob;
    benchmark::DoNotOptimize(*copy);
    benchmark::ClobberMemory();
  }
}
BENCHMARK(ApplyFrame);
BENCHMARK(CopyRecord);

// Measures how long the main thread waits for the think lock while frames are computed without a break, as the 99th
// percentile.
void WaitForThinkLock(benchmark::State& state) {
  RuntimeForTest runtime;
  SimContextKnob& knob = runtime.Begin();
  std::vector<double> waits;
  for (auto _ : state) {
    while (SimLogicFrame* frame = knob.CONSUMING_GetGameplayFrame()) knob.CONSUMING_NoticeSetAsCurrentFrame(*frame);
    const auto start = std::chrono::steady_clock::now();
    const std::lock_guard lock(runtime.thread());
    waits.push_back(std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count());
  }
  std::ranges::sort(waits);
  state.counters["99% below us"] = waits[waits.size() * 99 / 100];
}
BENCHMARK(WaitForThinkLock)->Unit(benchmark::kMicrosecond);

// Measures the CPU usage of a battle that has nothing to compute, because enough frames are waiting for the screen.
void IdleThread(benchmark::State& state) {
  RuntimeForTest runtime;
  runtime.Begin();
  runtime.WaitForFullQueue();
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
