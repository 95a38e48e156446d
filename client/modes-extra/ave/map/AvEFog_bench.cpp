#include <benchmark/benchmark.h>

#include "client/modes-extra/ave/map/AvEFogHelper.h"
#include "client/rules/data/DataForTest.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

// Measures a frame on a map of 14 by 12 hexes, with unchanging fog and while all of it lifts.
namespace {

void FogFrame(benchmark::State& state) {
  const bool lifts = state.range(0) != 0;
  const DataForTest data{};
  engine::World world;
  auto& fog = *engine::SceneObject::Create("Fog")->Add<AvEFogController>();
  fog.Init(14, 12);
  fog.TransitionSpeed = 1e-6f;  // so slow that the transition outlasts the benchmark
  for (int q = 0; q < 14; ++q) {
    for (int r = 0; r < 12; ++r) {
      fog.UpdateHex(fog.GetHex(q, r), lifts ? AvE::NodeStatus::Cleared : AvE::NodeStatus::Hidden, /*animate=*/true, 0);
    }
  }
  for (auto _ : state) world.RunFrame();
}
BENCHMARK(FogFrame)->Arg(0)->Arg(1)->ArgName("lifts")->Unit(benchmark::kMicrosecond);

}  // namespace
