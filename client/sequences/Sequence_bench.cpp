/*
 * Measures what a frame costs for one sequence with a thousand timers, and what the same timers
 * cost when they are updated directly. Both benchmarks build the same graph, in which one start
 * event is linked to each timer, so the difference between their times is the overhead of the
 * sequence and the world around it.
 */
#include <benchmark/benchmark.h>

#include "client/sequences/Component.h"
#include "client/sequences/Utils.h"
#include "engine/scene/World.h"

namespace {

using Hux::Sequence::Utils;

struct ManyTimers {
  ManyTimers() {
    Sequence& sequence = *engine::SceneObject::Create("Many")->Add<Sequence>();
    const int started = sequence.AddNode(*Utils::GetTypeFromName("SequenceEvent_SequenceStarted")).id;
    std::vector<int> timers(1000);
    for (int& timer : timers) {
      timer = sequence.AddNode(*Utils::GetTypeFromName("SequenceAction_Timer")).id;
      sequence.AddLink(started, "Out", timer, "Start");
    }
    // Lets the start event fire before the runtime nodes are fetched by their ids.
    world.RunFrame();
    for (const int timer : timers) {
      nodes.push_back(dynamic_cast<Hux::Sequence::Runtime::Operation*>(sequence.GetNode(timer)));
    }
  }
  engine::World world;
  std::vector<Hux::Sequence::Runtime::Operation*> nodes;
};

void UpdateThousandNodes(benchmark::State& state) {
  ManyTimers many;
  for (auto _ : state) many.world.Update();
}
BENCHMARK(UpdateThousandNodes);

void UpdateThousandNodesBaseline(benchmark::State& state) {  // measures the nodes alone, without the sequence
  const ManyTimers many;
  for (auto _ : state) {
    for (auto* node : many.nodes) benchmark::DoNotOptimize(node->Update());
  }
}
BENCHMARK(UpdateThousandNodesBaseline);

}  // namespace
