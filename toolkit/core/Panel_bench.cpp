#include "toolkit/core/Panel.h"

#include <benchmark/benchmark.h>

#include "engine/scene/World.h"
#include "toolkit/core/Root.h"
#include "toolkit/text/Label.h"

// What a frame costs with 500 widgets, most of them texts: the first one, one in which nothing changes, one in which all of them scroll, one in
// which a single widget changes.
namespace toolkit {
namespace {

struct Patch : Widget {
  void Fill(Geometry& to) override { to.AddQuad(Sides(), {0, 0, 1, 1}, ShownColor()); }
};

struct Screen {
  Screen() {
    SceneObject* root = SceneObject::Create("Root");
    root->Add<Root>();
    panel = SceneObject::Create("Panel", root)->Add<Panel>();
    for (int row = 0; row < 100; ++row) {
      SceneObject* object = SceneObject::Create("Row", &panel->Owner());
      object->SetLocalPosition({0, row * 50, 0});
      widgets.push_back(object->Add<Patch>());
      for (int i = 0; i < 4; ++i) {
        SceneObject* part = SceneObject::Create("Part", object);
        part->SetLocalPosition({i * 100, 0, 0});
        auto* label = part->Add<Label>();
        label->SetText(fmt::format("{}, {}", row, i));
        widgets.push_back(label);
      }
    }
  }
  engine::World world;
  Panel* panel;
  std::vector<Widget*> widgets;
};

void FirstFrame(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    auto screen = std::make_unique<Screen>();
    state.ResumeTiming();
    Panel::RefreshAll();
    state.PauseTiming();
    screen.reset();
    state.ResumeTiming();
  }
}
BENCHMARK(FirstFrame)->Unit(benchmark::kMicrosecond);

void StillFrame(benchmark::State& state) {
  Screen screen;
  for (auto _ : state) Panel::RefreshAll();
}
BENCHMARK(StillFrame)->Unit(benchmark::kMicrosecond);

void ScrolledFrame(benchmark::State& state) {
  Screen screen;
  float y = 0;
  for (auto _ : state) {
    screen.panel->Owner().SetLocalPosition({0, ++y, 0});
    Panel::RefreshAll();
  }
}
BENCHMARK(ScrolledFrame)->Unit(benchmark::kMicrosecond);

void OneChanged(benchmark::State& state) {
  Screen screen;
  for (auto _ : state) {
    screen.widgets[250]->MarkAsChanged();
    Panel::RefreshAll();
  }
}
BENCHMARK(OneChanged)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace toolkit
