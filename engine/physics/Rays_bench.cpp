#include <benchmark/benchmark.h>

#include "engine/core/Random.h"
#include "engine/physics/Rays.h"
#include "engine/scene/World.h"

// Compares casting a ray among few colliders, among many that do not move, and among many that have all just moved.
namespace engine {
namespace {

void CastRayAmongColliders(benchmark::State& state, bool moving) {
  World world;
  random::Seed(1);
  std::vector<SceneObject*> objects;
  for (int i = 0; i < state.range(0); ++i) {
    SceneObject* object = objects.emplace_back(SceneObject::Create("Object"));
    object->SetLocalPosition({random::Range(-500.0f, 500.0f), 0, random::Range(-500.0f, 500.0f)});
    object->Add<BoxCollider>()->SetSize({5, 5, 5});
  }
  int hits = 0;
  for (auto _ : state) {
    if (moving) {
      for (SceneObject* object : objects) object->SetLocalPosition(object->LocalPosition() + Vector3(0.01f, 0, 0));
    }
    hits += CastRay({{random::Range(-500.0f, 500.0f), 100, 0}, {0.1f, -1, 0.2f}}) ? 1 : 0;
  }
  benchmark::DoNotOptimize(hits);
}
BENCHMARK_CAPTURE(CastRayAmongColliders, still, false)->Arg(50)->Arg(5000);
BENCHMARK_CAPTURE(CastRayAmongColliders, moving, true)->Arg(5000);

}  // namespace
}  // namespace engine
