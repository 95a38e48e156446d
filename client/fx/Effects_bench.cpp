/*
 * Times bobbing objects, fading materials, missiles in flight and a rippling field. Each benchmark
 * builds its scene before the loop over state, so that the setup isn't timed. The loops run one
 * frame of the world per iteration, except those for the fading materials, which set the fade
 * directly. The missiles are the one case without a baseline.
 */
#include <benchmark/benchmark.h>

#include <cmath>

#include "client/fx/MissileManager.h"
#include "client/fx/VectorFieldManager.h"
#include "client/fx/VFXBobController.h"
#include "client/fx/VFXManager.h"
#include "client/fx/VFXSync.h"
#include "engine/core/Time.h"
#include "engine/render/LineRenderer.h"
#include "engine/scene/World.h"

// Measures the cost of effects per frame. The baselines do the same work in plain loops.
namespace {

using engine::SceneObject;
using engine::Vector3;

struct Stage {
  engine::World world;
  const engine::time::FixedStep step{1.f / 60};
};

// ---- A hundred bobbing objects

void BM_Bobbing(benchmark::State& state) {
  Stage stage;
  for (int i = 0; i < 100; ++i) SceneObject::Create("Island")->Add<VFXBobController>()->RotationMultiplier = {4, 5, 6};
  for (auto _ : state) stage.world.RunFrame();
}
BENCHMARK(BM_Bobbing);

void BM_BobbingBaseline(benchmark::State& state) {
  Stage stage;
  std::vector<SceneObject*> islands;
  for (int i = 0; i < 100; ++i) islands.push_back(SceneObject::Create("Island"));
  for (auto _ : state) {
    stage.world.RunFrame();
    const float now = engine::time::Scene();
    for (SceneObject* island : islands) {
      island->SetLocalPosition({0, std::sin(now), 0});
      // The amplitudes 4, 5 and 6 match RotationMultiplier above. Each axis swings at its own
      // rate, with periods of about 7.9, 7.0 and 5.7 seconds.
      island->SetLocalRotation(engine::AngleAxis(std::sin(now * 0.8f) * 4, {1, 0, 0}) *
                               engine::AngleAxis(std::sin(now * 0.9f) * 5, {0, 1, 0}) *
                               engine::AngleAxis(std::sin(now * 1.1f) * 6, {0, 0, 1}));
    }
  }
}
BENCHMARK(BM_BobbingBaseline);

// ---- A burning site with forty parts

struct Site : Stage {
  Site() {
    const engine::Held<engine::Material> material = engine::MakeAsset<engine::Material>();
    for (int i = 0; i < 40; ++i) {
      auto* mesh = SceneObject::Create("Part")->Add<engine::MeshRenderer>();
      mesh->SetSharedMaterial(material);
      materials.push_back(mesh->OwnMaterial());
      fades.emplace_back(mesh->Owner().Add<VFXSync::VFXSyncFadeMaterial>());
    }
  }
  std::vector<engine::Material*> materials;
  VFXSync::VFXSyncUtils::List<VFXSync::IVFXSync> fades;
};

void BM_SyncSite(benchmark::State& state) {
  Site site;
  float time = 0;
  for (auto _ : state) {
    // Wraps around below 1 and differs in each iteration, so no call gets the same value as the
    // one before.
    time = std::fmod(time + 0.01f, 1.f);
    VFXSync::VFXSyncUtils::Sync(site.fades, time);
  }
}
BENCHMARK(BM_SyncSite);

void BM_SyncSiteBaseline(benchmark::State& state) {
  Site site;
  // Looked up once, so that the loop times SetFloat and not the search for the name.
  const int fadeAmount = engine::Property("_FadeAmount").Id();
  float time = 0;
  for (auto _ : state) {
    time = std::fmod(time + 0.01f, 1.f);
    for (engine::Material* material : site.materials) material->SetFloat(fadeAmount, time);
  }
}
BENCHMARK(BM_SyncSiteBaseline);

// ---- Thirty missiles from four launchers

void BM_Missiles(benchmark::State& state) {
  Stage stage;
  VFXManager::SetLOD(VFXLOD::High);
  SceneObject* missile = SceneObject::CreateTemplate("Missile");
  missile->Add<engine::TrailRenderer>();
  for (int i = 0; i < 4; ++i) {
    SceneObject* site = SceneObject::Create("Site");
    auto* launcher = SceneObject::Create("Launcher", site)->Add<MissileManager>();
    launcher->FireBone = site;
    launcher->MissileTemplate = missile;
    // 8 + 8 + 7 + 7 makes 30 missiles.
    launcher->NumMissiles = i < 2 ? 8 : 7;
    launcher->MissileFireDelay = 0;
    launcher->MissileMaxLifeTime = 1e9f;
    // Out of reach for the whole run: 20,060 frames are about 334 seconds, so a missile would need
    // almost 3,000 units per second to arrive.
    launcher->TargetOffset = {0, 0, 1e6f};
    launcher->AnimEvent();
  }
  // Gives the salvos one second to start before timing begins.
  stage.world.RunFrames(60);
  for (auto _ : state) stage.world.RunFrame();
}
BENCHMARK(BM_Missiles)->Iterations(20000);

// ---- Ground that ripples everywhere

void BM_Ripples(benchmark::State& state) {
  Stage stage;
  auto* field = SceneObject::Create("Field")->Add<VectorFieldManager>();
  stage.world.RunFrame();
  for (auto _ : state) {
    state.PauseTiming();
    // Renewed in each iteration, since the ripples die down. The timer is paused so that just the
    // frame is measured.
    field->ApplyForce({{5, 0, 5}, 1, 20});
    state.ResumeTiming();
    stage.world.RunFrame();
  }
}
BENCHMARK(BM_Ripples)->Iterations(20000);

void BM_RipplesBaseline(benchmark::State& state) {
  struct Cell {
    Vector3 direction{0.6f, 0, 0.8f};
    float intensity = 2, phase = 1, glow = 1;
  };
  Stage stage;
  std::vector<Cell> cells(1024);
  engine::Picture picture(32, 32);
  const engine::Held<engine::Texture> texture =
      engine::MakeAsset<engine::Texture>(32, 32, engine::Texture::Format::RGBA32, false);
  for (auto _ : state) {
    stage.world.RunFrame();
    for (std::size_t i = 0; i < cells.size(); ++i) {
      Cell& cell = cells[i];
      cell.intensity *= 0.999f;
      cell.phase -= 0.02f;
      cell.glow = std::max(cell.glow - 0.00001f, 0.f);
      const Vector3 push = cell.direction * std::sin(cell.phase * 10) * cell.intensity;
      // Callers must pass 0 to 1. A push from -2 to 2 is mapped to that range, with no push at 0.5
      // or byte 127. The largest push in x is 0.6 * 2 = 1.2, which gives 0.8 or about 204.
      const auto byte = [](float value) { return static_cast<std::uint8_t>(value * 255); };
      picture.pixels[i] = {byte(push.x / 4 + 0.5f), byte(push.z / 4 + 0.5f), byte(cell.glow)};
    }
    texture->SetPixels(picture);
    texture->Apply();
  }
}
// With this fixed count, glow falls from 1 to about 0.8 (20,000 * 0.00001) and so never reaches
// the limit of 0, where it would stop changing.
BENCHMARK(BM_RipplesBaseline)->Iterations(20000);

}  // namespace
