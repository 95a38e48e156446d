/*
 * Times two things: collecting what a camera sees in a field of 10,000 cubes, and drawing whole
 * frames of small pieces. The collecting benchmarks create no device and are compared to a bare
 * loop over the same field. The drawing benchmarks share a fixture with an offscreen device, fill
 * it with renderers, a command list or one combined mesh, and then hand over to the same timed
 * loop. Filling happens before that loop, so it does not count.
 */
#include <benchmark/benchmark.h>

#include "engine/core/Screen.h"
#include "engine/render/CommandList.h"
#include "engine/render/Device.h"
#include "engine/render/DrawList.h"
#include "engine/render/Frame.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/Renderer.h"
#include "engine/render/Shapes.h"
#include "engine/scene/World.h"

// Measures what one camera costs among 10,000 renderers, compared to a plain loop over as many objects.
namespace engine {
namespace {

struct CubeField {
  CubeField() {
    shapes::MakeCube(*mesh);
    // Object 1234 lands at x = 34 - 50 = -16 and z = 12 - 50 = -38 and gets material 4. The field
    // spans -50 to 49 on both axes, with the camera above its middle.
    for (int i = 0; i < 10000; ++i) {
      SceneObject* object = SceneObject::Create("Cube");
      object->SetLocalPosition({i % 100 - 50, 0, i / 100 - 50});
      object->Add<MeshFilter>()->mesh = mesh;
      object->Add<MeshRenderer>()->SetSharedMaterial(materials[i % 10]);
      objects.push_back(object);
    }
  }
  static std::vector<Held<Material>> MakeMaterials() {
    std::vector<Held<Material>> materials;
    for (int i = 0; i < 10; ++i) materials.emplace_back(MakeAsset<Material>(Shader::Find("Lit")));
    return materials;
  }

  World world;
  Held<Mesh> mesh = MakeAsset<Mesh>();
  std::vector<Held<Material>> materials = MakeMaterials();
  std::vector<SceneObject*> objects;
  Camera* camera = SceneObject::Create("Camera")->Add<Camera>();
};

// The argument is the height of the camera: at 0 it sees a sixth of the objects, from 1000 up none.
void CollectVisibleObjects(benchmark::State& state) {
  CubeField field;
  field.camera->Owner().SetLocalPosition({0, static_cast<float>(state.range(0)), 0});
  DrawList list;
  for (auto _ : state) list.Collect(*field.camera);
}
BENCHMARK(CollectVisibleObjects)->Arg(1000)->Arg(0)->Unit(benchmark::kMicrosecond);

void CollectVisibleObjectsBaseline(benchmark::State& state) {
  CubeField field;
  for (auto _ : state) {
    // DoNotOptimize keeps the compiler from dropping a read whose result nobody uses.
    for (const SceneObject* object : field.objects) benchmark::DoNotOptimize(object->LocalToWorld()[3].x);
  }
}
BENCHMARK(CollectVisibleObjectsBaseline)->Unit(benchmark::kMicrosecond);

// Compares a frame of 5,000 small pieces of 20 kinds, each a separate object, to a frame of one mesh that combines
// them.
struct Pieces {
  Pieces() {
    screen::SetSize(640, 360);
    camera->Owner().SetLocalPosition({0, 60, -60});
    // Standing 60 up and 60 back, the camera looks at the origin when it is pitched down by 45
    // degrees.
    camera->Owner().SetLocalRotation(FromEuler({45, 0, 0}));
    for (int kind = 0; kind < 20; ++kind) {
      meshes.emplace_back(MakeAsset<Mesh>());
      // Kinds 0, 5, 10 and 15 get equal shapes, but each kind has its own mesh, so pieces of
      // different kinds cannot share a draw call.
      shapes::MakePrism(*meshes.back(), 6 + kind % 5, 0.5f);
    }
    material->enableInstancing = true;
  }
  Matrix TransformOf(int i) const {
    return Compose({i % 100 - 50, 0, i / 100 - 25}, AngleAxis(static_cast<float>(i), {0, 1, 0}), Vector3(0.8f));
  }
  SceneObject* Add(Mesh* mesh, const Matrix& transform) {
    SceneObject* object = SceneObject::Create("Piece");
    object->SetLocalPosition(Vector3(transform[3]));
    // quat_cast needs a pure rotation, so this divides out the scale of 0.8 that TransformOf puts
    // in. It holds only for matrices with that scale.
    object->SetLocalRotation(glm::quat_cast(glm::mat3(transform) / 0.8f));
    object->SetLocalScale(Vector3(0.8f));
    object->Add<MeshFilter>()->mesh = mesh;
    object->Add<MeshRenderer>()->SetSharedMaterial(material);
    return object;
  }
  void Draw(benchmark::State& state) {
    Texture pixel(1, 1);
    for (auto _ : state) {
      render::DrawFrame();
      pixel.ReadPixels({0, 0, 1, 1});  // waits for the device
    }
  }

  // Comes before the world, the meshes and the material, so that it exists when they are created
  // and is destroyed after them.
  std::unique_ptr<render::Device> device = render::Device::CreateOffscreen();
  World world;
  Camera* camera = SceneObject::Create("Camera")->Add<Camera>();
  std::vector<Held<Mesh>> meshes;
  Held<Material> material = MakeAsset<Material>(Shader::Find("Lit"));
};

void DrawPieces(benchmark::State& state) {
  Pieces pieces;
  pieces.material->enableInstancing = state.range(0) != 0;
  // Uses each of the 20 meshes 250 times. Equal meshes are 20 apart in creation order, so they
  // become neighbors only by sorting.
  for (int i = 0; i < 5000; ++i) pieces.Add(pieces.meshes[i % 20].Get(), pieces.TransformOf(i));
  pieces.Draw(state);
}
BENCHMARK(DrawPieces)->ArgName("inOneCallEach")->Arg(1)->Arg(0)->Unit(benchmark::kMillisecond);

// Draws 500 pieces without instancing: by renderers, or from a prepared CommandList.
void DrawFew(benchmark::State& state) {
  Pieces pieces;
  pieces.material->enableInstancing = false;
  CommandList list;
  for (int i = 0; i < 500; ++i) {
    if (state.range(0) != 0) {
      list.Draw(pieces.meshes[i % 20], pieces.material, pieces.TransformOf(i));
    } else {
      pieces.Add(pieces.meshes[i % 20].Get(), pieces.TransformOf(i));
    }
  }
  list.AddTo(*pieces.camera, CommandList::When::AfterOpaque);
  pieces.Draw(state);
}
BENCHMARK(DrawFew)->ArgName("asList")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

void DrawMergedPieces(benchmark::State& state) {
  Pieces pieces;
  std::vector<Mesh::Piece> parts;
  for (int i = 0; i < 5000; ++i) parts.push_back({pieces.meshes[i % 20].Get(), 0, pieces.TransformOf(i)});
  Held<Mesh> merged = MakeAsset<Mesh>();
  merged->Combine(parts);
  // The merged vertices already contain the transforms of the pieces, so the object must stay at
  // the identity. Add prepares objects for a scale of 0.8, hence the reset of rotation and scale.
  SceneObject* object = pieces.Add(merged.Get(), Matrix(1));
  object->SetLocalRotation(kNoRotation);
  object->SetLocalScale(Vector3(1));
  pieces.Draw(state);
}
BENCHMARK(DrawMergedPieces)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
