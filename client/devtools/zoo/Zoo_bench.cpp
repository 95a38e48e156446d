/*
 * Measures how long CheckRayCollision takes for one fixed screen position in a crowded scene. The
 * setup builds ground, models, camera and director once and runs a few frames, so the timed loop
 * contains nothing but the check.
 */
#include <benchmark/benchmark.h>

#include "client/devtools/zoo/ZooEntity.h"
#include "client/devtools/zoo/ZooMapInputHandler.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "engine/core/Screen.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"

// A touch on the ground between 60 models, in a scene with many more objects. Should take less than 0.05 ms.
static void TouchGround(benchmark::State& state) {
  engine::World world;
  engine::screen::SetSize(1000, 500);
  engine::SceneObject* ground = engine::SceneObject::Create("Ground");
  ground->SetLayer(engine::layers::Find("Ground"));
  ground->Add<engine::BoxCollider>()->SetSize({500, 1, 500});
  for (int i = 0; i < 60; ++i) {
    engine::SceneObject* model = engine::SceneObject::Create("Model");
    model->SetPosition({100.0f + static_cast<float>(i), 0, 0});
    model->SetLayer(engine::layers::Find("ZooSelection"));
    model->Add<engine::BoxCollider>();
    model->Add<ZooEntity>();
    // The parts have no colliders and only add to the number of objects: 60 models with 20 parts
    // each make 1260.
    for (int part = 0; part < 20; ++part) engine::SceneObject::Create("Part", model);
  }
  auto* camera = engine::SceneObject::Create("Camera")->Add<engine::Camera>();
  auto* director = engine::SceneObject::Create("Director")->Add<GroundCameraDirector>();
  director->Initialize(camera, nullptr, nullptr, 800);
  world.RunFrames(3);
  const ZooMapInputHandler fingers(*director);
  // Reused by all passes, so that creating it is not timed.
  ZooRaycastHit hit;
  for (auto _ : state) {
    // The position is the middle of the 1000 by 500 screen. A miss would time the wrong work, so
    // it counts as an error.
    if (!fingers.CheckRayCollision({500, 250}, hit)) state.SkipWithError("no ground");
  }
}
BENCHMARK(TouchGround)->Unit(benchmark::kMicrosecond);
