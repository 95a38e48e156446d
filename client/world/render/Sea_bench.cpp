/*
 * Measures how long it takes to draw a frame of 900 hexagonal tiles that share one material, so
 * that materials can be compared. Each benchmark at the end passes a material name to the same
 * function, which builds the scene, draws a few frames untimed and then times the rest.
 */
#include <benchmark/benchmark.h>

#include "engine/assets/Resources.h"
#include "engine/core/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Device.h"
#include "engine/render/DirectionalLight.h"
#include "engine/render/Frame.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/World.h"

// A screen full of water, as on the map and in towns, compared with the same screen of plain painted surfaces.
namespace {

using engine::SceneObject;

void ScreenOf(benchmark::State& state, const char* material) {
  const auto device = engine::render::Device::CreateOffscreen();
  engine::World world;
  engine::screen::SetSize(480, 270);
  auto* light = SceneObject::Create("Sun")->Add<engine::DirectionalLight>();
  light->Owner().SetLocalRotation(engine::FromEuler({50, 30, 0}));
  light->shadows = engine::DirectionalLight::Shadows::Hard;
  SceneObject* camera = SceneObject::Create("Camera");
  camera->Add<engine::Camera>();
  camera->SetLocalPosition({0, 100, -70});
  camera->SetLocalRotation(engine::FromEuler({55, 0, 0}));
  const engine::Held<engine::Material> surface = engine::resources::Load<engine::Material>(material);
  // The tiles form 30 rows of 30, and every other row is shifted by half a column so that the
  // hexagons interlock. For example, i = 31 gives row -14 and column -14, without a shift.
  for (int i = 0; i < 900; ++i) {
    const float row = static_cast<float>(i / 30 - 15),
                column = static_cast<float>(i % 30 - 15) + (i / 30 % 2 == 0 ? 0.5f : 0.0f);
    SceneObject* hex = engine::resources::LoadTemplate("Hex_V_VVVVVV")
                           ->Instantiate({17.3205f * column, 0, 15 * row}, engine::kNoRotation);
    hex->GetInChildren<engine::MeshRenderer>()->SetSharedMaterial(surface);
  }
  engine::Texture pixel(1, 1);
  const auto draw = [&] {
    engine::render::DrawFrame();
    pixel.ReadPixels({0, 0, 1, 1});  // waits for the GPU
  };
  // These frames keep work that is done only at first use out of the timing.
  for (int i = 0; i < 3; ++i) draw();
  for (auto _ : state) draw();
}
// Process CPU time also counts the work of threads other than the one that runs the loop.
BENCHMARK_CAPTURE(ScreenOf, SeaOfTheMap, "World/Terrain")->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(ScreenOf, SeaOfTowns, "Region/Sea")->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(ScreenOf, Paint, "World/Painted")->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

}  // namespace
