/*
 * Times two ways to find the same attacks on the same continent: the store's full path through
 * flag, late update, sorting and publishing, and a loop that queries the continent directly. Setup
 * happens before the timed loops, and both run the same number of rounds. Afterwards each
 * benchmark checks that it found two entries, so that a broken setup gives an error and not a
 * misleading time.
 */
#include <benchmark/benchmark.h>

#include <thread>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/combat/reports/details/BattleDetailsStore.h"
#include "client/rules/data/GameData.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/EntityStore.h"

// Measures an update of the list of battles. Of 500 entities, five are the player's, and two enemies attack them. The
// baseline is a hand-written loop over the player's entities and their hexes.
namespace BattleDetails {
namespace {

using WorldShared::EntityType;

// Without a second thread, shared_ptr would count without atomics, unlike in the game.
const std::jthread anotherThread([] {});

constexpr int kEntities = 500, kOwn = 5, kAttacked = 2, kLooks = 50'000;

struct Surroundings {
  const std::shared_ptr<ClientContinentContext> context = ClientContinentForTest(64);
  const std::unique_ptr<const GameData> data = std::make_unique<const GameData>(
      std::make_shared<Rules>(), std::make_shared<WorldRules>(), std::make_shared<BalanceData>());
  // Declared after data, which it refers to, and therefore destroyed before it.
  const GameData::Use use{*data};

  Surroundings() {
    // Index 0 is the base, 1 to 4 are the player's armies, 5 and 6 the attackers. Rows hold 50
    // entities, so number 57 stands at {7, 1}.
    for (int i = 0; i < kEntities; ++i) {
      const bool isOwn = i < kOwn;
      const auto entity =
          EntityForTest(i == 0 ? EntityType::Base : EntityType::Army, "5f0c2d7e9a1b4c3d" + std::to_string(i),
                        {i % 50, i / 50}, isOwn ? LocalPlayerUtils::uid() : 1000 + i);
      entity->configId = "scout";
      if (!isOwn && i < kOwn + kAttacked) {
        // Attacker 5 heads for {0, 0}, the base, and attacker 6 for {1, 0}, the first army. They
        // arrive an hour ahead, in milliseconds, so they are still marching while the benchmark
        // runs.
        entity->pos = {{40, 40}, {i - kOwn, 0}, 0, context->clock().GetTime() + 3'600'000};
        entity->moveIntent = WorldShared::EntityEnteredHexOutcome::StartPVPCombat;
      }
      context->caches().AddOrUpdate(entity);
    }
    ReactiveViewLayer::Dispatcher::Dispatch(ContinentContextChanged{context});
  }
};

void UpdateBattleList(benchmark::State& state) {
  // Taken before Surroundings is built, so that the store's handler is registered when the
  // continent is dispatched.
  BattleDetailsStore& store = BattleDetailsStore::Instance();
  const Surroundings around;
  for (auto _ : state) {
    // Without a change, UpdateIfNeeded would return at once and the loop would time nothing.
    EntityStore::Instance().ForceRefresh();
    NoxTimeManager::Instance().OnLateUpdate();
  }
  if (store.GetState()->entries.size() != kAttacked) state.SkipWithError("wrong number of battles in the list");
}
BENCHMARK(UpdateBattleList)->Iterations(kLooks);

void UpdateBattleListBaseline(benchmark::State& state) {
  const Surroundings around;
  const auto& continent = around.context->continent();
  std::size_t found = 0;
  for (auto _ : state) {
    auto list = std::make_shared<BattleDetailsState>();
    for (const auto& own : around.context->LocalEntities()) {
      if (own->type == EntityType::Army && ClientCommanderUtils::IsEntityAtHome(*around.context, *own)) continue;
      if (WorldShared::RallyUtils::GetRallyEntity(*around.context, *own) || around.context->IsInCombat(*own)) continue;
      const auto owner = continent.GetOwnerAt(own->pos.next);
      // Rallies and battles are skipped, not listed: the baseline covers plain incoming attacks
      // alone.
      if (!owner || !owner->incomingRallies.empty()) continue;
      for (const auto& other : continent.GetIncomingEntitiesAt(own->pos.next)) {
        if (!WorldShared::CombatUtils::AreEnemies(*other, LocalPlayerUtils::uid(), 0)) continue;
        list->entries.push_back({EntryType::IncomingAttack, own, other, other->pos.nextTS});
      }
    }
    found = list->entries.size();
    // Keeps the compiler from dropping a list that nobody reads.
    benchmark::DoNotOptimize(list);
  }
  if (found != kAttacked) state.SkipWithError("wrong number of battles in the list");
}
BENCHMARK(UpdateBattleListBaseline)->Iterations(kLooks);

}  // namespace
}  // namespace BattleDetails
