/*
 * Times frames of a small battle in which two archers target each other and effects keep starting.
 * The constructor of the fixture fills the snapshot and adds the effects manager, and its Run
 * method plays untimed frames before the timed ones, with the same steps in both. One benchmark
 * starts complete shots and the other creates the four effects of a shot directly, so the
 * difference between them is roughly the cost of the shot logic and movement.
 */
#include <benchmark/benchmark.h>

#include "client/combat/scene/effects/VFXTracer.h"
#include "client/combat/scene/entity/Entity.h"
#include "client/combat/session/BattleForTest.h"
#include "client/fx/VFXManager.h"
#include "engine/app/Driver.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace {

constexpr int kShotsEachFrame = 2;  // 120 per second

struct Range {
  Range() {
    engine::SceneObject::Create("Effects")->Add<VFXManagerBehaviour>();
    auto& snapshot = battle.frame.simBlob.entitiesSnapshot;
    // Id 1 stands at x = 10 with target 3 - 1 = 2, and id 2 at x = 20 with target 1. Their
    // distance of 10 is within the AttackRange of 20.
    for (std::uint64_t id = 1; id <= 2; ++id) {
      auto& info = snapshot.m_entityInfos[snapshot.m_numEntityInfos++];
      info.id = id;
      info.targetId = 3 - id;
      info.position.x = static_cast<float>(10 * id);
      info.entityIDHash = WylCommon::HashUtils::sGenHash("archer");
      info.rotation.w = info.scale = 1;
    }
    battle.Apply(1);
  }
  ~Range() {
    engine::DestroyNow(VFXManager::GetManagerObject());  // before the rules are destroyed
  }

  void Run(benchmark::State& state, const auto& shoot) {
    const auto frame = [&] {
      for (int i = 0; i < kShotsEachFrame; ++i) shoot();
      engine::World::Instance().RunFrame();
    };
    // At a step of 1/60 second these are 5 seconds of game time and 600 calls of shoot.
    for (int i = 0; i < 300; ++i) frame();  // fills the pools
    for (auto _ : state) frame();
  }

  // The order of the members matters: they are built from top to bottom before the constructor
  // body runs, and destroyed from bottom to top after the destructor body.
  engine::Headless game;
  BattleForTest battle;
  const DataForTest rules{
      {"EntityConfigs.json",
       R"({"archer": {"id": "archer", "Attributes": "Unit.Ground", "AttackConfig": "shot", "AttackRange": 20}})"},
      {"EntitySetupConfigs.json", R"({"archer": {"FXConfig": "arrows", "Scale": 1}})"},
      {"AttackConfigs.json", R"({"shot": {"id": "shot", "Behavior": "DirectAtTarget"}})"},
      {"EntityFXConfigs.json",
       R"({"arrows": {"Speed": 25, "HitFX": "vfx_hit_01_pre", "FireMuzzleVFX": "vfx_muzzle_01_pre",
                                              "FireProjVFX": "vfx_arrow_01_pre", "FireTrailVFX": "vfx_trail_01_pre"}})"}};
  const engine::time::FixedStep step{1.0f / 60};
};

// A frame with shots that begin, fly and hit.
void BM_Shots(benchmark::State& state) {
  Range range;
  Entity* archer = range.battle.entities().GetEntity(*range.battle.knob, 1);
  range.Run(state, [archer] { VFXTracer::CreateTracerMult(*archer, archer->Owner().Position()); });
}
BENCHMARK(BM_Shots);

// For comparison: the same effects without movement.
void BM_ShotEffectsWithoutMovement(benchmark::State& state) {
  Range range;
  range.Run(state, [] {
    // The names repeat those in the "arrows" row above, so change both together to keep the
    // comparison fair.
    for (const char* name : {"vfx_muzzle_01_pre", "vfx_arrow_01_pre", "vfx_trail_01_pre", "vfx_hit_01_pre"}) {
      VFXManager::CreateFX(name, {10, 0, 0}, engine::kNoRotation, engine::Vector3(1), {}, /*max=*/1000);
    }
  });
}
BENCHMARK(BM_ShotEffectsWithoutMovement);

}  // namespace
