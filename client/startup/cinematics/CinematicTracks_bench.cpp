/*
 * Measures what a LateUpdate costs while a playing cinematic moves eight bound actors, and sets
 * two figures beside it: copying the same transforms in a plain loop, and a LateUpdate of a
 * cinematic that is not playing. Each benchmark builds its own Set, which creates tracks and
 * actors, binds them by name and runs one Update before anything is timed.
 */
#include <benchmark/benchmark.h>

#include "client/startup/cinematics/CinematicTracks.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

// One frame of a cinematic that moves eight objects, compared with copying eight transforms by hand.
namespace WylApp {
namespace {

using engine::SceneObject;

struct Set {
  Set() {
    for (int i = 0; i < 8; ++i) {
      tracks.push_back(SceneObject::Create("Track" + std::to_string(i), cinematic));
      actors.push_back(SceneObject::Create("Actor"));
      tracks.back()->SetLocalPosition({i, 1, 2});
    }
    auto* clip = engine::MakeAsset<engine::AnimationClip>();
    // A curve of 1000 seconds with steps of 1e-6 seconds would take a billion frames to end, so
    // the cinematic keeps playing while it is measured.
    clip->tracks["Track0"]["pos.x"] = engine::Curve::Linear(0, 0, 1000, 1);
    clip->OnRead();
    auto* animation = cinematic->Add<engine::Animation>();
    animation->playAutomatically = false;
    animation->clips = {clip};
    player = cinematic->Add<CinematicTracks>();
    for (std::size_t i = 0; i < actors.size(); ++i) player->Bind(tracks[i]->Name(), actors[i]);
    world.Update();
  }

  engine::World world;
  SceneObject* cinematic = SceneObject::Create("Cinematic");
  std::vector<SceneObject*> tracks, actors;
  CinematicTracks* player;
  const engine::time::FixedStep step{1e-6f};
};

void BM_MoveEightActors(benchmark::State& state) {
  Set set;
  set.player->Play();
  for (auto _ : state) set.world.LateUpdate();
}
BENCHMARK(BM_MoveEightActors);

void BM_MoveEightActorsBaseline(benchmark::State& state) {
  Set set;
  for (auto _ : state) {
    for (std::size_t i = 0; i < set.actors.size(); ++i) {
      set.actors[i]->SetLocalPosition(set.tracks[i]->LocalPosition());
      set.actors[i]->SetLocalRotation(set.tracks[i]->LocalRotation());
      set.actors[i]->SetLocalScale(set.tracks[i]->LocalScale());
    }
  }
}
BENCHMARK(BM_MoveEightActorsBaseline);

void BM_IdleCinematic(benchmark::State& state) {
  Set set;
  // One LateUpdate runs untimed, so that one-off work in the first one stays out of the result.
  set.world.LateUpdate();
  for (auto _ : state) set.world.LateUpdate();
}
BENCHMARK(BM_IdleCinematic);

}  // namespace
}  // namespace WylApp
