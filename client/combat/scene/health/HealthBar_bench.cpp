/*
 * Times whole frames of a world in which a grid of one hundred units moves under one camera. Both
 * benchmarks share the same setup and loop, and differ only in the callback that creates the
 * widget for a unit. The gap between the two results is therefore what the contents of a health
 * bar add to the cost of following a target.
 */
#include <benchmark/benchmark.h>

#include <cmath>
#include <functional>

#include "client/startup/UiSetup.h"
#include "client/ui/kit/UIFollowTarget.h"
#include "client/ui/window/WindowManager.h"
#include "engine/assets/Resources.h"
#include "engine/scene/World.h"
#include "toolkit/core/Widget.h"

// Measures a frame in which a hundred units move: with health bars, and with a single widget in place of each bar.
namespace {

using engine::SceneObject;

void MoveUnits(benchmark::State& state, const std::function<SceneObject*(SceneObject& window)>& createWidget) {
  engine::World world;
  Hux::SetUpWindows();
  SceneObject* window = Hux::WindowManager::Instance()->GetUiRoot();
  SceneObject* eye = SceneObject::Create("Camera");
  eye->SetPosition({0, 0, -90});
  auto* camera = eye->Add<engine::Camera>();
  std::vector<SceneObject*> units;
  for (int i = 0; i < 100; ++i) {
    units.push_back(SceneObject::Create("Unit"));
    // GetOrAdd serves both callbacks, whether or not the created widget already has a follow
    // component.
    auto& follow = createWidget(*window)->GetOrAdd<UIFollowWorldTarget>();
    follow.target = units.back();
    follow.mainCamera = camera;
    follow.uiCamera = window->Get<engine::Camera>();
  }
  float phase = 0;
  for (auto _ : state) {
    // The phase advances in each iteration, so that the units have new positions in each measured
    // frame.
    phase += 0.05f;
    for (std::size_t i = 0; i < units.size(); ++i) {
      // The integer division comes before the cast, which gives whole rows: unit 37 is in row 3,
      // column 7, at x = 8 + sin(phase) and y = -8.
      const float row = static_cast<float>(i / 10), column = static_cast<float>(i % 10);
      units[i]->SetPosition({4 * column - 20 + std::sin(phase), 4 * row - 20, 0});
    }
    world.RunFrame();
  }
}

void MoveHealthBars(benchmark::State& state) {
  MoveUnits(state,
            [](SceneObject& window) { return engine::resources::LoadTemplate("UI/HealthBar")->Instantiate(&window); });
}
void MoveBareWidgets(benchmark::State& state) {
  MoveUnits(state, [](SceneObject& window) {
    SceneObject* one = SceneObject::Create("One", &window);
    one->Add<toolkit::Widget>();
    return one;
  });
}

BENCHMARK(MoveHealthBars)->Unit(benchmark::kMicrosecond);
BENCHMARK(MoveBareWidgets)->Unit(benchmark::kMicrosecond);

}  // namespace
