/*
 * Times Panel::RefreshAll on two prepared scenes, Screen and Windows. The benchmarks make one kind
 * of change per iteration and then refresh, so that their results differ by the cost of that
 * change. Screen leaves the first refresh to its user, which lets FirstFrame time it, whereas
 * Windows does it in its constructor, outside the timed loop.
 */
#include <benchmark/benchmark.h>

#include "engine/scene/World.h"
#include "toolkit/core/Panel.h"
#include "toolkit/core/Root.h"
#include "toolkit/text/Label.h"

// Measures frames with 500 widgets, most of them texts: the first frame, one without changes, one in which all widgets
// scroll, and one in which a single widget changes.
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
    // 100 rows of one patch and four labels make 500 widgets, 400 of them texts.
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
  // A member, so that the world exists before the constructor's body creates objects, and outlives
  // the list of widgets.
  engine::World world;
  Panel* panel;
  std::vector<Widget*> widgets;
};

void FirstFrame(benchmark::State& state) {
  for (auto _ : state) {
    // Only the refresh is timed, not the building of the screen or its destruction below.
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

void IdleFrame(benchmark::State& state) {
  Screen screen;
  for (auto _ : state) Panel::RefreshAll();
}
BENCHMARK(IdleFrame)->Unit(benchmark::kMicrosecond);

void FrameWithScrolling(benchmark::State& state) {
  Screen screen;
  float y = 0;
  for (auto _ : state) {
    // Moves the panel itself: its widgets keep their places relative to it, but their placement
    // has to be compared again.
    screen.panel->Owner().SetLocalPosition({0, ++y, 0});
    Panel::RefreshAll();
  }
}
BENCHMARK(FrameWithScrolling)->Unit(benchmark::kMicrosecond);

void FrameWithOneChange(benchmark::State& state) {
  Screen screen;
  for (auto _ : state) {
    // Each row adds five widgets, so index 250 is the patch of row 50, not a label.
    screen.widgets[250]->MarkAsChanged();
    Panel::RefreshAll();
  }
}
BENCHMARK(FrameWithOneChange)->Unit(benchmark::kMicrosecond);

// Ten windows of 200 widgets each. In every frame a single widget changes, moves, or is switched on or off.
struct Windows {
  Windows() {
    auto* root = SceneObject::Create("Root");
    root->Add<Root>();
    for (int window = 0; window < 10; ++window) {
      auto* panel = SceneObject::Create("Window", root)->Add<Panel>();
      panel->depth = window;
      for (int row = 0; row < 50; ++row) {
        auto* frame = SceneObject::Create("Row", &panel->Owner())->Add<Patch>();
        frame->Owner().SetLocalPosition({0, row * 12, 0});
        frame->SetDimensions(500, 10);
        for (int i = 0; i < 3; ++i) {
          auto* part = SceneObject::Create("Part", &frame->Owner())->Add<Patch>();
          // The offsets are insets from the sides of the 500 by 10 frame. Each part is 500 - i *
          // 100 - (400 - i * 100) = 100 wide and 10 - 1 - 1 = 8 high.
          part->AnchorTo(&frame->Owner(), {i * 100, 1, 400 - i * 100, 1});
          // Overwritten in every pass, so the last part of the last window remains.
          changingPatch = part;
        }
      }
    }
    // Without its anchors the patch stays where OneMoves puts it.
    changingPatch->AnchorTo(nullptr);
    Panel::RefreshAll();
  }
  engine::World world;
  Patch* changingPatch;
};

template <class Change>
void InOneOfTenWindows(benchmark::State& state, Change change) {
  Windows windows;
  int frame = 0;
  for (auto _ : state) {
    change(*windows.changingPatch, ++frame);
    Panel::RefreshAll();
  }
}
BENCHMARK_CAPTURE(InOneOfTenWindows, Nothing, [](Patch&, int) {})->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(InOneOfTenWindows, OneChanges, [](Patch& patch, int) {
  patch.MarkAsChanged();
})->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(InOneOfTenWindows, OneMoves, [](Patch& patch, int frame) {
  // Runs from 0 to 99 and starts again, so successive frames have different positions.
  patch.Owner().SetLocalPosition({frame % 100, 0, 0});
})->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(InOneOfTenWindows, OneComesOrGoes, [](Patch& patch, int frame) {
  // Frames count from 1: odd ones switch the patch off and even ones on, so every iteration
  // contains a switch.
  patch.Owner().SetActive(frame % 2 == 0);
})->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace toolkit
