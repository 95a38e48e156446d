/*
 * Measures how long one frame's lighting update takes on the processor, next to a baseline that
 * sends the same number of values straight to OpenGL. The first benchmark needs a world with a
 * sun, a clock and a helper; the second needs just a device and one shader.
 */
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>
#include <fmt/format.h>

#include "client/world/render/SceneHelper.h"
#include "client/world/render/VerdanceClock.h"
#include "engine/core/Time.h"
#include "engine/render/Device.h"
#include "engine/render/Globals.h"
#include "engine/render/ShaderProgram.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace {

// The work per frame at dusk: turning the sun, and blending and setting all shader values.
void SetSceneLight(benchmark::State& state) {
  engine::World world;
  engine::SceneObject::Create("KingDirectionalLight")->Add<engine::DirectionalLight>();
  auto* clock = engine::SceneObject::Create("Clock")->Add<VerdanceClock>();
  clock->verdanceDaysPerDay = 1;
  clock->dawnDuration = 0;
  clock->dayStartUTC = 0;
  clock->nightStartUTC = 1;
  // Dusk lasts the whole day of 86400 seconds up to the night, so day and night are blended at
  // whatever time this runs.
  clock->duskDuration = 86400;
  auto* helper = engine::SceneObject::Create("Light")->Add<SceneHelper>();
  helper->DaySettingsUTC = engine::MakeAsset<TimeOfDaySettings>();
  helper->NightSettingsUTC = engine::MakeAsset<TimeOfDaySettings>();
  // Starts the components, which keeps their set-up out of the measurement.
  world.Update();
  for (auto _ : state) {
    // Without a new frame, UpdateShaders would return at once.
    engine::time::BeginFrame();
    helper->UpdateShaders(engine::render::Globals());
  }
}
BENCHMARK(SetSceneLight);

// For comparison: the minimum cost of setting as many values in one shader.
void SetSceneLightBaseline(benchmark::State& state) {
  // SetSceneValues sets 15 values and SetTimeOfDay 24.
  constexpr int kCount = 39;
  const auto device = engine::render::Device::CreateOffscreen();
  std::string inputs, sum = "vec4(0.0)";
  for (int i = 0; i < kCount; ++i) {
    inputs += fmt::format("uniform vec4 v{};\n", i);
    // The result depends on each input, so the shader compiler can't drop any as unused.
    sum += fmt::format(" + v{}", i);
  }
  const std::string start = device->IsEs() ? "#version 300 es\nprecision highp float;\n" : "#version 330 core\n";
  engine::ShaderProgram program(start + "void main() { gl_Position = vec4(0.0); }",
                                start + inputs + "out vec4 result;\nvoid main() { result = " + sum + "; }");
  program.Use({});
  float value[4] = {};
  for (auto _ : state) {
    value[0] += 1;
    for (int i = 0; i < kCount; ++i) glUniform4fv(i, 1, value);
  }
}
BENCHMARK(SetSceneLightBaseline);

}  // namespace
