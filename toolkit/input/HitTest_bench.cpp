/*
 * Times HitTest at the center of the screen. The scene is built once, before the timed loop, so
 * only the search counts. The center lies under all 20 large colliders, so each run must also
 * compare the drawing positions of many hits, not just cast a ray.
 */
#include <benchmark/benchmark.h>

#include "engine/core/Screen.h"
#include "engine/physics/Collider.h"
#include "engine/scene/World.h"
#include "toolkit/core/Panel.h"
#include "toolkit/core/Root.h"
#include "toolkit/input/HitTest.h"
#include "toolkit/input/TouchCamera.h"

// Measures finding the object under a finger among 500 that can be touched: 480 rows and buttons side by side, and 20
// that cover the screen one above the other.
namespace toolkit {
namespace {

struct Screen {
  Screen() {
    SceneObject* top = SceneObject::Create("Root");
    auto* root = top->Add<Root>();
    auto* camera = SceneObject::Create("Camera", top)->Add<engine::Camera>();
    camera->isOrthographic = true;
    camera->nearClip = -1000;
    camera->Owner().Add<TouchCamera>();
    root->camera = camera;
    Root::FitAll();
    SceneObject* panel = SceneObject::Create("Panel", top);
    panel->Add<Panel>();
    for (int i = 0; i < 20; ++i) Add(panel, {0, 0}, {1334, 750});
    // The steps of 50 and 35 leave gaps of 5 between the 24 columns and 20 rows. For i = 252,
    // column 12 and row 10 give the position (0, 10).
    for (int i = 0; i < 480; ++i) Add(panel, {i % 24 * 50 - 600, i / 24 * 35 - 340}, {45, 30});
    Panel::RefreshAll();
  }
  static void Add(SceneObject* panel, Vector2 at, Vector2 size) {
    SceneObject* object = SceneObject::Create("Touched", panel);
    object->SetLocalPosition({at, 0});
    object->Add<Widget>()->SetDimensions(static_cast<int>(size.x), static_cast<int>(size.y));
    object->Add<engine::BoxCollider>()->SetSize({size, 1});
  }
  // Constructed before the constructor's body runs, so it exists when the first object is created.
  engine::World world;
};

void FindTouched(benchmark::State& state) {
  Screen screen;
  const auto size = Vector2(engine::screen::Width(), engine::screen::Height());
  for (auto _ : state) benchmark::DoNotOptimize(HitTest(size * 0.5f));
}
BENCHMARK(FindTouched)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace toolkit
