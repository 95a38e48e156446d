/*
 * Measures the cost of state machine, binding and posing against a loop that only evaluates curves
 * and sets placements. Both benchmarks build the same Parade, so they move the same 360 parts with
 * the same keys. Setup happens before the timed loops.
 */
#include <benchmark/benchmark.h>

#include <array>

#include "engine/anim/Animator.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

// Compares a frame of 60 walking figures, each with six parts, to evaluating the same curves directly.
namespace engine {
namespace {

constexpr std::array kParts{"Body", "Head", "LeftArm", "RightArm", "LeftLeg", "RightLeg"};

struct Parade {
  Parade() {
    clip = MakeAsset<AnimationClip>();
    clip->loop = true;
    for (const char* part : kParts) {
      clip->tracks[part] = {{"rot.x", Curve({{0, -30}, {0.4f, 30}, {0.8f, -30}})},
                            {"pos.y", Curve({{0, 1}, {0.8f, 2}})}};
    }
    // The clip is filled in code, so its length must be derived here; with a length of 0 its time
    // would stay at 0.
    clip->OnRead();
    for (int i = 0; i < 60; ++i) {
      SceneObject* figure = SceneObject::Create("Figure");
      for (const char* part : kParts) parts.push_back(SceneObject::Create(part, figure));
      figures.push_back(figure);
    }
  }

  World world;
  Held<AnimationClip> clip;
  std::vector<SceneObject*> figures, parts;
  const time::FixedStep step{1.0f / 60};
};

void BM_AnimateFigures(benchmark::State& state) {
  Parade parade;
  auto* controller = MakeAsset<AnimatorController>();
  controller->start = "Walk";
  controller->states["Walk"].clip = parade.clip;
  // Neither parameter is ever set, so both conditions compare 0 with 0 and fail. Each frame thus
  // pays for checking transitions without taking one.
  controller->states["Walk"].transitions = {{"Walk", {{"Stop", '!', 0}}, /*atEnd=*/false, 0},
                                            {"Walk", {{"Die", '!', 0}}, /*atEnd=*/false, 0}};
  for (SceneObject* figure : parade.figures) figure->Add<Animator>()->SetController(controller);
  for (auto _ : state) {
    time::BeginFrame();
    Animated::AdvanceAll();
  }
}
BENCHMARK(BM_AnimateFigures);

void BM_AnimateFiguresBaseline(benchmark::State& state) {
  Parade parade;
  // All parts have equal curves, so those of one part serve for all.
  const auto& track = parade.clip->tracks["Body"];
  const Curve& angle = track.at("rot.x");
  const Curve& height = track.at("pos.y");
  float now = 0;
  for (auto _ : state) {
    // Starts again after 0.8 seconds, the length of the clip.
    now = now < 0.8f ? now + 1.0f / 60 : 0;
    for (SceneObject* part : parade.parts) {
      part->SetLocalRotation(FromEuler({angle.At(now), 0, 0}));
      part->SetLocalPosition({0, height.At(now), 0});
    }
  }
}
BENCHMARK(BM_AnimateFiguresBaseline);

}  // namespace
}  // namespace engine
