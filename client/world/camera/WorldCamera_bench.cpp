/*
 * Times two loops whose difference shows what the camera rig, its store and the input handling add
 * to a plain engine frame. Setup and the start of the drag stay outside the timed loop, which then
 * repeats a drag step, an engine frame and a time manager update.
 */
#include <benchmark/benchmark.h>

#include "client/session/NoxTimeManager.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/input/InputManager.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

// Compares a frame of the map's camera and its store during a drag with moving a single object by hand.
namespace {

using engine::Vector3;

void WorldCameraFrame(benchmark::State& state) {
  engine::World world;
  engine::screen::SetSize(1920, 1080);
  const engine::time::FixedStep step{1 / 60.f};
  engine::SceneObject::Create("Input")->Add<InputManager>();
  const std::string settings = "Config/ScriptableObjects/WorldMapCameraConfig";
  WorldCameraStore& store = WorldCameraStore::Instance();
  GroundCameraDirector* director = store.Init(*engine::SceneObject::Create("Map"), {0, 0, 0}, {1000, 0, 1000},
                                              {500, 0, 500}, WorldCameraMode::Strategy, {settings, settings, settings});
  store.RegisterHandlers();
  world.RunFrame();
  // OnDragGround continues a drag, so the press and the start have to come first, once.
  director->OnPressGround({900, 500});
  director->OnDragStartGround({900, 500}, {900, 500});
  float offset = 0;
  for (auto _ : state) {
    // Alternates between 9 and -9 pixels, so the camera swings around its start and doesn't drift
    // to the map's edge, however many iterations run.
    offset = offset > 0 ? -9.f : 9.f;
    director->OnDragGround({900, 500}, {900 + offset, 500});
    world.RunFrame();
    NoxTimeManager::Instance().OnUpdate();
  }
  store.UnregisterHandlers();
}
BENCHMARK(WorldCameraFrame);

void WorldCameraFrameBaseline(benchmark::State& state) {
  engine::World world;
  engine::SceneObject* camera = engine::SceneObject::Create("Camera");
  Vector3 lookAt{500, 0, 500};
  for (auto _ : state) {
    lookAt.x += 0.01f;
    camera->SetPosition(lookAt + Vector3(0, 100, -80));
    camera->SetRotation(engine::LookRotation(lookAt - camera->Position()));
    world.RunFrame();
    // Uses the resulting matrix, so that the compiler can't drop the work that leads to it.
    benchmark::DoNotOptimize(camera->LocalToWorld());
  }
}
BENCHMARK(WorldCameraFrameBaseline);

}  // namespace
