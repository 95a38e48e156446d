/*
 * Builds a clipped list on 17 reused rows, then times one scroll step together with the late
 * update and the refresh of the panels. The setup stays outside the timed loop.
 */
#include <benchmark/benchmark.h>

#include "engine/scene/World.h"
#include "toolkit/core/Root.h"
#include "toolkit/scroll/WrapContent.h"

// Measures a frame in which a list of 1,000 rows scrolls by a quarter of a row. `live` is the number of rows that
// exist, `batches` the number of draw calls.
namespace toolkit {
namespace {

struct Patch : Widget {
  void Fill(Geometry& to) override { to.AddQuad(Sides(), {0, 0, 1, 1}, ShownColor()); }
};

void ScrollLongList(benchmark::State& state) {
  engine::World world;
  SceneObject* root = SceneObject::Create("Root");
  root->Add<Root>();
  SceneObject* object = SceneObject::Create("List", root);
  auto* panel = object->Add<Panel>();
  panel->clipping = Panel::Clipping::SoftClip;
  panel->baseClipRegion = {0, 0, 600, 600};
  auto* view = object->Add<ScrollView>();
  auto* content = SceneObject::Create("Rows", object)->Add<WrapContent>();
  content->itemSize = 40;
  content->maxIndex = 999;
  content->onInitializeItem += [](SceneObject* row, int, int index) {
    // A reused row moves on by 17 items, so its color really changes: item 3 gives 0.3 and item 20
    // gives 0.
    row->Child(0)->Get<Widget>()->SetColor({static_cast<float>(index % 10) / 10, 1, 1, 1});
  };
  // The region of 600 fits 15 rows of 40. Two more cover the rows that are cut off at its ends.
  for (int i = 0; i < 17; ++i) {
    SceneObject* row = SceneObject::Create("Row", &content->Owner());
    row->Add<Patch>()->SetDimensions(600, 38);
    for (int part = 0; part < 4; ++part) {
      SceneObject* widget = SceneObject::Create("Part", row);
      widget->SetLocalPosition({part * 120 - 180, 0, 0});
      widget->Add<Patch>()->SetDimensions(100, 30);
    }
  }
  view->ResetPosition();
  float step = 10;
  for (auto _ : state) {
    // Turning around near the ends keeps the list moving, however many iterations the library
    // chooses to run.
    if (view->DragAmount().y > 0.99f) step = -10;
    if (view->DragAmount().y < 0.01f) step = 10;
    view->MoveRelative({0, step});
    world.LateUpdate();
    Panel::RefreshAll();
  }
  state.counters["live"] = static_cast<double>(content->Owner().ChildCount());
  state.counters["batches"] = static_cast<double>(panel->BatchCount());
}
BENCHMARK(ScrollLongList)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace toolkit
