/*
 * Compares the cost of two ways to show a long list. Both benchmarks build their own world and
 * then share one loop, which moves the scroll view and runs a frame in each iteration, so that
 * only the handling of rows differs.
 */
#include <benchmark/benchmark.h>

#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/ScrollViewComponent.h"
#include "engine/scene/World.h"
#include "toolkit/input/Touch.h"
#include "toolkit/scroll/WrapContent.h"

// Measures a frame in which a list of 10,000 rows scrolls by a quarter of a row: with a view, and with recycled rows.
namespace {

using engine::SceneObject;
using ReactiveViewLayer::ViewContext;

constexpr int kRows = 10000, kRowSize = 100, kViewSize = 500;

void ScrollOn(benchmark::State& state, engine::World& world, toolkit::ScrollView& view) {
  float step = kRowSize / 4.0f;
  for (auto _ : state) {
    // Turns back once the position passes 999,000 of the 1,000,000 units, two view lengths before
    // the end.
    if (view.Owner().LocalPosition().y > kRows * kRowSize - 2 * kViewSize) step = -step;
    view.MoveRelative({0, step});
    if (toolkit::CustomInput()) toolkit::CustomInput()();
    world.RunFrame();
  }
  // Shows how many objects exist at the end, next to the time for each frame.
  state.counters["live"] = static_cast<double>(world.AllObjects().size());
}

void ScrollViews(benchmark::State& state) {
  engine::World world;
  SceneObject* top = SceneObject::Create("Top");
  // Added before rendering, because ComponentDidMount subscribes Tick to the time manager.
  top->Add<NoxTimeManagerBehaviour>();
  auto list = ViewContext::Element<ScrollViewComponent>(
      "List", {.elementSize = kRowSize, .width = kViewSize, .height = kViewSize});
  for (int i = 0; i < kRows; ++i) list->Add(ViewContext::Group(std::to_string(i)));
  ViewContext::RenderHierarchy(list, top);
  ScrollOn(state, world, *top->Find("List/ScrollView")->Get<toolkit::ScrollView>());
}

void ScrollReusedRows(benchmark::State& state) {
  engine::World world;
  SceneObject* top = SceneObject::Create("List");
  top->Add<toolkit::Panel>()->baseClipRegion = {0, 0, kViewSize, kViewSize};
  auto* view = top->Add<toolkit::ScrollView>();
  auto* content = SceneObject::Create("Rows", top)->Add<toolkit::WrapContent>();
  content->itemSize = kRowSize;
  content->maxIndex = kRows - 1;
  content->onInitializeItem += [](SceneObject* row, int, int index) { row->SetName(std::to_string(index)); };
  // Creates 500 / 100 + 2 = 7 rows: five fill the view, and two are spare for rows that are partly
  // visible at its edges.
  for (int i = 0; i < kViewSize / kRowSize + 2; ++i) SceneObject::Create("Row", &content->Owner());
  ScrollOn(state, world, *view);
}

BENCHMARK(ScrollViews)->Unit(benchmark::kMicrosecond);
BENCHMARK(ScrollReusedRows)->Unit(benchmark::kMicrosecond);

}  // namespace
