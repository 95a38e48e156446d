#include <benchmark/benchmark.h>

#include "client/rules/data/BuildingRows.h"
#include "client/rules/economy/CraftQueue.h"
#include "client/session/LocalPlayerFacts.h"

// Measures the check for finished orders in all workshops of a town, which runs every second. The baseline merely reads
// each record.
namespace {

const std::vector<CraftQueue::Queues> workshops(20, CraftQueue::Queues(6, {"cord", 0, 5, 60'000, 1'000'000}));

void CatchUpIdleQueues(benchmark::State& state) {
  const BuildingConfig building;
  auto busy = workshops;
  for (auto _ : state) {
    for (auto& queues : busy) CraftQueue::CatchUp(queues, {building, LocalPlayer(), 999'999});
    benchmark::ClobberMemory();
  }
}
void CatchUpIdleQueuesBaseline(benchmark::State& state) {
  for (auto _ : state) {
    int due = 0;
    for (const auto& queues : workshops) {
      for (const CraftData& queue : queues) due += queue.numQueued > 0 && queue.craftReadyTimestamp < 999'999;
    }
    benchmark::DoNotOptimize(due);
  }
}

BENCHMARK(CatchUpIdleQueues);
BENCHMARK(CatchUpIdleQueuesBaseline);

}  // namespace
