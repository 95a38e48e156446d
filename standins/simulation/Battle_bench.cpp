#include <benchmark/benchmark.h>

#include <vector>

#include "standins/simulation/TestRules.h"

namespace Simulation {
namespace {

constexpr int kSteps = 3000, kUnits = 100;

// As many steps as in 100 seconds, with a hundred who fight all the time.
void Step(benchmark::State& state) {
  const TestRules rules;
  for (auto _ : state) {
    Battle battle;
    rules.Prepare(battle);
    for (int step = 0; step < kSteps; ++step) {
      if (step % 300 == 0) {
        for (int i = 0; i < kUnits / 6; ++i) {
          for (const int player : {0, 1}) {
            battle.DebugDeploy(player, WylCommon::HashUtils::sGenHash("spear"), 30,
                               {player ? 4.f : -4.f, 0, static_cast<float>(i - 8)}, 0);
          }
        }
      }
      battle.Step();
    }
  }
}
BENCHMARK(Step)->Unit(benchmark::kMillisecond);

// The least that anybody can do who wants to know who is near whom.
void Distances(benchmark::State& state) {
  struct Place {
    float x, z;
  };
  std::vector<Place> places(kUnits);
  for (int i = 0; i < kUnits; ++i)
    places[static_cast<std::size_t>(i)] = {static_cast<float>(i % 10), static_cast<float>(i / 10)};
  for (auto _ : state) {
    for (int step = 0; step < kSteps; ++step) {
      benchmark::DoNotOptimize(places.data());
      int near = 0;
      for (const Place& one : places) {
        for (const Place& other : places) {
          const float x = one.x - other.x, z = one.z - other.z;
          near += x * x + z * z < 25;
        }
      }
      benchmark::DoNotOptimize(near);
    }
  }
}
BENCHMARK(Distances)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Simulation
