/*
 * Feeds the same series of sector snapshots to two stores, each of which needs a Take method for
 * the old and the new snapshot. Each iteration builds a newer snapshot while the timer is paused,
 * so the measured time is that of Take. That snapshot then serves as the old one of the next
 * iteration.
 */
#include <benchmark/benchmark.h>

#include <random>
#include <thread>

#include "client/world/data/ClientContinentForTest.h"

// Measures the update of a sector in which half of the 500 entities have moved, compared to two hand-written maps.
namespace {

using WorldShared::EntityData;
using WorldShared::SectorData;

// Without a second thread, std::shared_ptr would skip its atomics, unlike in the game.
const std::jthread secondThread([] {});

constexpr int kSectorSize = 64;
constexpr int kListed = 500;

std::shared_ptr<SectorData> MakeSector(std::int64_t ts) {
  // The fixed seed repeats the same draws for each snapshot, so two snapshots differ only through
  // `ts`.
  std::mt19937 random(7);
  const auto draw = [&] { return static_cast<int>(random() % kSectorSize); };
  auto sector = std::make_shared<SectorData>(WorldShared::SectorPos{0, 0});
  for (int i = 0; i < kListed; ++i) {
    // Entities with an odd index move by one row per snapshot and wrap around: a draw of 60 with a
    // `ts` of 5 gives 65 % 64 = 1.
    const HexPos pos{draw(), i % 2 == 0 ? draw() : static_cast<int>((draw() + ts) % kSectorSize)};
    auto entity = EntityForTest(WorldShared::EntityType::Army, "5f0c2d7e9a1b4c3d" + std::to_string(i), pos, i / 4, ts);
    // Copied first, because the entity is moved away in the call that needs its ID.
    const std::string eid = entity->eid;
    sector->entities.Add(eid, std::move(entity));
  }
  sector->ts = ts;
  return sector;
}

struct MapsBaseline {
  std::unordered_map<std::string, std::shared_ptr<EntityData>> byId;
  std::unordered_map<HexPos, std::vector<std::shared_ptr<EntityData>>> byHex;

  // Ignores the old sector: byId knows the previous records, and each snapshot lists the same IDs,
  // so nothing has to be removed.
  void Take(const SectorData*, const SectorData& sector) {
    for (const auto& [eid, entity] : sector.entities) {
      std::shared_ptr<EntityData>& cached = byId[eid];
      if (cached) {
        // The cell is always found, because each cached entity was listed under its pos.next.
        const auto cell = byHex.find(cached->pos.next);
        std::erase(cell->second, cached);
        if (cell->second.empty()) byHex.erase(cell);
      }
      byHex[entity->pos.next].push_back(entity);
      // Must come last: until here `cached` is the old record, which tells the cell to clear.
      cached = entity;
    }
  }
};

struct Caches {
  const std::shared_ptr<ClientContinentContext> context = ClientContinentForTest(kSectorSize);
  void Take(const SectorData* oldSector, const SectorData& sector) {
    context->caches().Update(*context, oldSector, sector, /*isActive=*/true);
  }
};

template <class Store>
void UpdateSector(benchmark::State& state) {
  Store store;
  std::shared_ptr<SectorData> oldSector;
  std::int64_t ts = 0;
  for (auto _ : state) {
    state.PauseTiming();
    std::shared_ptr<SectorData> newSector = MakeSector(++ts);
    state.ResumeTiming();
    store.Take(oldSector.get(), *newSector);
    // Paused again because the assignment frees the previous snapshot.
    state.PauseTiming();
    oldSector = std::move(newSector);
    state.ResumeTiming();
  }
}
BENCHMARK(UpdateSector<MapsBaseline>)->Unit(benchmark::kMicrosecond);
BENCHMARK(UpdateSector<Caches>)->Unit(benchmark::kMicrosecond);

}  // namespace
