/*
 * Times World::RunFrame with Google Benchmark on a scene that no longer changes. Both benchmarks
 * share one setup and differ only in the function that makes each element, so the gap between
 * their results is the cost of the overlays.
 */
#include <benchmark/benchmark.h>

#include "client/region/overlay/BuildingOverlay.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/session/NoxTimeManager.h"
#include "client/startup/UiSetup.h"
#include "engine/scene/World.h"

// Measures an idle frame in a town of fifty buildings: with their bubbles and, for comparison, with empty objects
// instead.
namespace {

using engine::SceneObject;
using ReactiveViewLayer::ViewContext;

constexpr int kTownSize = 50;

// Builds the smallest rule set that the overlays need, with one building row. OnRead runs last,
// after the fields are filled in.
std::unique_ptr<const GameData> MakeTownRules() {
  const auto rules = std::make_shared<Rules>();
  BuildingConfig& row = rules->BuildingConfigs.Add("mill_01");
  row.id = "mill_01";
  row.BuildingType = InternedString("Mill");
  row.BuildingClass = InternedString("crafting");
  row.Footprint = InternedString("2|2");
  row.OnRead();
  return std::make_unique<const GameData>(rules, std::make_shared<WorldRules>(), std::make_shared<BalanceData>());
}

template <class MakeElement>
void BenchIdleElements(benchmark::State& state, const MakeElement& make) {
  // Declared before the world and therefore destroyed after it, so the rules outlive every object
  // that uses them.
  const auto rules = MakeTownRules();
  const GameData::Use use(*rules);
  engine::World world;
  Hux::SetUpWindows();
  SceneObject* top = SceneObject::Create("Top");
  // Added in both benchmarks, so that its own cost cancels out in the comparison.
  top->Add<NoxTimeManagerBehaviour>();
  auto town = ViewContext::Group("Town");
  for (int i = 0; i < kTownSize; ++i) town->Add(make(std::to_string(i)));
  ViewContext::RenderHierarchy(town, top);
  // One frame runs untimed, to keep first-frame work out of the result.
  world.RunFrame();
  for (auto _ : state) world.RunFrame();
}

void IdleBuildingBubbles(benchmark::State& state) {
  BenchIdleElements(state, [](const std::string& id) {
    BuildingOverlayProps props;
    props.buildingData = std::make_shared<BuildingData>(id, "mill_01", RegionPos(3, 3));
    // One finished craft gives the building something to show; without it there would be no bubble
    // to measure.
    props.buildingData->craftList.emplace().emplace_back().numReady = 1;
    return ViewContext::Element<BuildingOverlay>(id, props);
  });
}
void IdleBareObjects(benchmark::State& state) {
  BenchIdleElements(state, [](const std::string& id) { return ViewContext::Group(id); });
}

BENCHMARK(IdleBuildingBubbles)->Unit(benchmark::kMicrosecond);
BENCHMARK(IdleBareObjects)->Unit(benchmark::kMicrosecond);

}  // namespace
