#include <benchmark/benchmark.h>

#include "client/assets/Assets.h"
#include "client/startup/ContentSetup.h"
#include "client/startup/UiSetup.h"
#include "client/ui/window/layers/WindowLayerManager.h"
#include "client/ui/window/transitions/UITransition.h"
#include "client/ui/window/WindowManager.h"
#include "engine/app/Driver.h"

// Measures the time from opening a preloaded window until it is on the screen. `frames` is the number of frames that
// this takes, without the first.
namespace Hux {
namespace {

void OpenPreloadedWindow(benchmark::State& state) {
  engine::Headless game;
  SetUpWindows();
  MountContent();
  while (!Assets::IsInitialized()) game.RunFrames(1);
  WindowManager& windows = *WindowManager::Instance();
  const WindowLayer* modals = UI::WindowLayerManager::Instance()->GetByName("Modal");
  int frames = 0;
  for (auto _ : state) {
    state.PauseTiming();
    bool isLoaded = false;
    const WindowInfoPtr prepared = windows.PreloadWindow(modals, "RenameShipModal", [&] { isLoaded = true; });
    while (!isLoaded) game.RunFrames(1);
    engine::DestroyNow(prepared->screenObject->Get<UITransition>());  // so that the whole window is visible immediately
    game.RunFrames(3);
    state.ResumeTiming();

    const WindowInfoPtr info = windows.Open(modals, "RenameShipModal");
    game.RunFrames(1);
    for (; info->window->GetState() < Window::State::Animating; ++frames) game.RunFrames(1);

    state.PauseTiming();
    windows.CloseAllImmediately();
    game.RunFrames(2);
    state.ResumeTiming();
  }
  state.counters["frames"] = benchmark::Counter(frames, benchmark::Counter::kAvgIterations);
}
BENCHMARK(OpenPreloadedWindow)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Hux
