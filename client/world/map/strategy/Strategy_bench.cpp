/*
 * Times World::RunFrame with all marks in one view tree, which is requested before the loop and so
 * isn't part of the measured iterations. A step other than 0 moves the map camera before each
 * frame, so the marks see a new camera placement and compute their UI positions again. With a step
 * of 0, their cameras stay the same.
 */
#include <benchmark/benchmark.h>

#include "client/world/data/ClientContinentForTest.h"
#include "client/world/map/strategy/StrategyPipOverlay.h"
#include "engine/scene/World.h"

// A frame of the strategy map with 300 marks, 40 of them marching: with a moving camera, and with a still one.
namespace {

using ReactiveViewLayer::ViewContext;

constexpr std::int64_t kArrival = std::int64_t{1} << 50;  // so late that the armies hardly move

struct Marks : ReactiveViewLayer::View<> {
  ReactiveViewLayer::ElementPtr Render() override {
    auto root = GetComponentRoot();
    for (int i = 0; i < 300; ++i) {
      // The marks fill rows of 60 hexes: mark 61 is at (1, 1), and the last one, 299, at (59, 4).
      auto army = EntityForTest(WorldShared::EntityType::Army, std::to_string(i), {i % 60, i / 60}, 7);
      if (i < 40) army->pos = {{i, 2}, {i, 50}, 0, kArrival};
      root->Add(StrategyPipOverlay::CreateElement(army->eid,
                                                  {.entityData = army, .pipInfo = {.sprite = "pip_army", .scale = 1}}));
    }
    return root;
  }
};

void FrameOfMarks(benchmark::State& state, float step) {
  engine::World world;
  auto* map = engine::SceneObject::Create("Map camera")->Add<engine::Camera>();
  auto* ui = engine::SceneObject::Create("UI camera")->Add<engine::Camera>();
  ui->isOrthographic = true;
  ViewContext::RenderHierarchy(ViewContext::Element<Marks>("Marks", {}, ViewContext::Flags::LoadPrefabSync),
                               engine::SceneObject::Create("HUD"),
                               {{"continentContext", ClientContinentForTest(64, 16)},
                                {"worldCamera", engine::Ref(map)},
                                {"uiCamera", engine::Ref(ui)}});
  engine::Vector3 position(500, 150, 300);
  for (auto _ : state) {
    position.x += step;
    // A still camera isn't set at all, so that case doesn't depend on what setting an unchanged
    // position does.
    if (step != 0) map->Owner().SetPosition(position);
    world.RunFrame();
  }
}
void StrategyMarksOnMovingMap(benchmark::State& state) { FrameOfMarks(state, 0.1f); }
void StrategyMarksOnStillMap(benchmark::State& state) { FrameOfMarks(state, 0); }
BENCHMARK(StrategyMarksOnMovingMap)->Unit(benchmark::kMicrosecond);
BENCHMARK(StrategyMarksOnStillMap)->Unit(benchmark::kMicrosecond);

}  // namespace
