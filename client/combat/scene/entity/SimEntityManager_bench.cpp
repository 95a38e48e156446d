/*
 * Times the entity manager on a frame with every record slot in use, and a plain copy and move of
 * the same size beside it. Both benchmarks build a Stage before their timed loop, so the creation
 * of the views is not measured.
 */
#include <benchmark/benchmark.h>

#include <memory>

#include "client/combat/scene/entity/Entity.h"
#include "client/combat/session/BattleForTest.h"
#include "engine/scene/World.h"

namespace {

struct Stage {
  Stage() {
    auto& snapshot = battle.frame.simBlob.entitiesSnapshot;
    for (auto& info : snapshot.m_entityInfos) {
      info = {};
      // Counts the record and numbers it in one step: ids start at 1, and the count ends at the
      // array's size.
      info.id = static_cast<std::uint64_t>(++snapshot.m_numEntityInfos);
      info.entityIDHash = WylCommon::HashUtils::sGenHash("spear");
      info.rotation.w = info.scale = 1;
    }
    battle.Apply(1);
  }
  engine::World world;
  BattleForTest battle;
};

// A frame in which 175 entities move.
void BM_MoveEntities(benchmark::State& state) {
  Stage stage;
  int frame = 2;
  for (auto _ : state) {
    for (auto& info : stage.battle.frame.simBlob.entitiesSnapshot.m_entityInfos)
      info.position.x = static_cast<float>(frame);
    stage.battle.entities().SimLogic_ApplyForeLogicSnapshot(*stage.battle.knob, stage.battle.frame);
    stage.battle.frame.simBlob.tickInfo.tickFrame = ++frame;
  }
}
BENCHMARK(BM_MoveEntities);

// The minimum for comparison: copies the records, and moves as many objects.
void BM_MoveEntitiesBaseline(benchmark::State& state) {
  Stage stage;
  auto copy = std::make_unique<WylCombatSim::EntitiesSnapshot>();
  std::vector<engine::SceneObject*> objects;
  for (int i = 0; i < WylCombatSim::EntitiesSnapshot::MAX_ENTITIES; ++i)
    objects.push_back(engine::SceneObject::Create("One"));
  float x = 0;
  for (auto _ : state) {
    *copy = stage.battle.frame.simBlob.entitiesSnapshot;
    ++x;
    for (engine::SceneObject* object : objects) object->SetPosition({x, 0, 0});
    // Makes the copy count as used, so that the compiler cannot drop the assignment above.
    benchmark::DoNotOptimize(copy->m_entityInfos[3]);
  }
}
BENCHMARK(BM_MoveEntitiesBaseline);

}  // namespace
