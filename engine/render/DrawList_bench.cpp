#include <benchmark/benchmark.h>

#include "engine/render/DrawList.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/Renderer.h"
#include "engine/render/Shapes.h"
#include "engine/scene/World.h"

// What one camera costs among 10,000 renderers, beside a plain walk over as many objects.
namespace engine {
namespace {

struct Field {
  Field() {
    shapes::MakeCube(*mesh);
    for (int i = 0; i < 10000; ++i) {
      SceneObject* object = SceneObject::Create("Cube");
      object->SetLocalPosition({i % 100 - 50, 0, i / 100 - 50});
      object->Add<MeshFilter>()->mesh = mesh;
      object->Add<MeshRenderer>()->SetSharedMaterial(materials[i % 10]);
      objects.push_back(object);
    }
  }
  static std::vector<Held<Material>> MakeMaterials() {
    std::vector<Held<Material>> made;
    for (int i = 0; i < 10; ++i) made.emplace_back(MakeAsset<Material>(Shader::Find("Lit")));
    return made;
  }

  World world;
  Held<Mesh> mesh = MakeAsset<Mesh>();
  std::vector<Held<Material>> materials = MakeMaterials();
  std::vector<SceneObject*> objects;
  Camera* camera = SceneObject::Create("Camera")->Add<Camera>();
};

// The argument is how far up the camera is: at 0 it sees a sixth of them, from 1000 on none.
void Collect(benchmark::State& state) {
  Field field;
  field.camera->Owner().SetLocalPosition({0, static_cast<float>(state.range(0)), 0});
  DrawList list;
  for (auto _ : state) list.Collect(*field.camera);
}
BENCHMARK(Collect)->Arg(1000)->Arg(0)->Unit(benchmark::kMicrosecond);

void WalkOverObjects(benchmark::State& state) {
  Field field;
  for (auto _ : state) {
    for (const SceneObject* object : field.objects) benchmark::DoNotOptimize(object->LocalToWorld()[3].x);
  }
}
BENCHMARK(WalkOverObjects)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
