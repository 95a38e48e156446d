/*
 * Times entity updates, two kinds of hex lookup and map parsing, each in a standard-library
 * variant and in the client's own. UpdateEntities and VisitHexes are templates over a store with
 * an Update method, so both variants run the same loop over the same seeded entities. Stores and
 * entities are built before the loop over the benchmark state, which keeps their setup out of the
 * measured time.
 */
#include <benchmark/benchmark.h>

#include <charconv>
#include <random>
#include <thread>

#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/HexUtils.h"

// Benchmarks the continent against two std::unordered_maps, and HexUtils::ParseCSV against std::from_chars.
namespace WorldShared {
namespace {

// A second thread makes std::shared_ptr count with atomics, as in the client.
const std::jthread second([] {});

// Gives 128 * 128 = 16384 hexes for 10000 entities, so many hexes stay empty and others hold
// several entities.
constexpr int kSize = 128;
constexpr int kEntities = 10'000;

// The seed affects only the positions. Ids depend on the index alone, so two calls with different
// seeds describe the same entities in different places. A fixed seed repeats the same positions in
// every run.
std::vector<std::shared_ptr<EntityData>> MakeEntities(unsigned seed) {
  std::mt19937 random(seed);
  const auto draw = [&] { return static_cast<int>(random() % kSize); };
  std::vector<std::shared_ptr<EntityData>> entities;
  for (int i = 0; i < kEntities; ++i) {
    const HexPos pos{draw(), draw()};
    entities.push_back(std::make_shared<EntityData>(EntityType::Army, "c", i / 4,
                                                    "5f0c2d7e9a1b4c3d" + std::to_string(i), EntityFaction::Kovant,
                                                    EntityPosData(pos, pos, 0, 0)));
  }
  return entities;
}

// The same entities at two sets of positions, between which `Next` alternates.
struct Moves {
  const std::vector<std::shared_ptr<EntityData>> here = MakeEntities(1);
  const std::vector<std::shared_ptr<EntityData>> there = MakeEntities(2);
  const std::vector<std::shared_ptr<EntityData>>& Next() {
    // Flips before choosing, so the first call returns `there`. Successive calls never return the
    // same list, so nearly every entity changes its hex on each pass.
    isThere = !isThere;
    return isThere ? there : here;
  }
  bool isThere = false;
};

struct Baseline {
  std::unordered_map<std::string, std::shared_ptr<EntityData>> byId;
  std::unordered_map<HexPos, std::vector<std::shared_ptr<EntityData>>> byHex;

  void Update(const std::shared_ptr<EntityData>& entity) {
    // Creates a null entry for a new id, which the check below takes as "not placed yet". The
    // reference stays valid because only byHex changes until it is assigned.
    std::shared_ptr<EntityData>& present = byId[entity->eid];
    if (present) {
      // The old entity is found through its own position, so that position must not change while
      // the entity is stored here.
      const auto cell = byHex.find(present->pos.next);
      // Must happen before the push_back below: if the same object is passed again, erasing
      // afterwards would remove the new entry as well.
      std::erase(cell->second, present);
      // Keeps byHex free of empty lists. FindOwnersBaseline relies on this when it dereferences
      // the smallest element.
      if (cell->second.empty()) byHex.erase(cell);
    }
    byHex[entity->pos.next].push_back(entity);
    present = entity;
  }
};

struct Continent : ContinentContext {
  const ContinentFacade& continent() const override { return facade; }
  const IClock& clock() const override { return SystemClock::Instance(); }
  bool IsInCombat(EntityData&) const override { return false; }
  void Update(const std::shared_ptr<EntityData>& entity) {
    caches.entityMap->Update(entity);
    // The lookup also receives the entity stored so far under this id, so it has to be fetched
    // before it is replaced.
    caches.entityLookup.Update(entity, caches.entityLookup.Get(entity->eid).get());
  }

  // Must be declared before `facade`, which receives it in its constructor: members are
  // initialised in order of declaration.
  ContinentCacheCollection caches{nullptr, nullptr, nullptr, std::make_unique<DictionaryEntityMap>(),
                                  std::make_unique<DictionaryObjectMap>()};
  ContinentFacade facade{*this, "c", {}, caches};
};

template <class Store>
void UpdateEntities(benchmark::State& state) {
  Store store;
  Moves moves;
  // The first pass fills an empty store; later passes replace entities that are already present.
  for (auto _ : state) {
    for (const std::shared_ptr<EntityData>& entity : moves.Next()) store.Update(entity);
  }
  state.SetItemsProcessed(state.iterations() * kEntities);
}
BENCHMARK(UpdateEntities<Baseline>)->Unit(benchmark::kMicrosecond);
BENCHMARK(UpdateEntities<Continent>)->Unit(benchmark::kMicrosecond);

template <class Store>
void VisitHexes(benchmark::State& state, const auto& visit) {
  Store store;
  for (const std::shared_ptr<EntityData>& entity : MakeEntities(1)) store.Update(entity);
  for (auto _ : state) {
    for (int q = 0; q < kSize; ++q) {
      for (int r = 0; r < kSize; ++r) visit(store, HexPos{q, r});
    }
  }
  // Counts visited hexes, including empty ones, so the reported rate is hexes per second rather
  // than entities.
  state.SetItemsProcessed(state.iterations() * kSize * kSize);
}

void ListHexesBaseline(benchmark::State& state) {
  VisitHexes<Baseline>(state, [](const Baseline& store, HexPos pos) {
    const auto cell = store.byHex.find(pos);
    if (cell == store.byHex.end()) return;
    for (const std::shared_ptr<EntityData>& entity : cell->second) {
      // DoNotOptimize keeps the compiler from dropping a loop whose results are otherwise unused.
      if (entity->pos.prev == entity->pos.next) benchmark::DoNotOptimize(entity.get());
    }
  });
}
BENCHMARK(ListHexesBaseline)->Unit(benchmark::kMicrosecond);

void ListHexes(benchmark::State& state) {
  VisitHexes<Continent>(state, [](const Continent& store, HexPos pos) {
    for (const std::shared_ptr<EntityData>& entity : store.facade.GetEntitiesAt(pos)) {
      benchmark::DoNotOptimize(entity.get());
    }
  });
}
BENCHMARK(ListHexes)->Unit(benchmark::kMicrosecond);

void FindOwnersBaseline(benchmark::State& state) {
  VisitHexes<Baseline>(state, [](const Baseline& store, HexPos pos) {
    std::shared_ptr<EntityData> owner;
    const auto cell = store.byHex.find(pos);
    if (cell != store.byHex.end()) {
      // The entity with the smallest nextTS wins; on a tie it is the first in the list. Copying it
      // into `owner` includes the cost of reference counting.
      owner = *std::ranges::min_element(cell->second, {}, [](const auto& entity) { return entity->pos.nextTS; });
    }
    benchmark::DoNotOptimize(owner);
  });
}
BENCHMARK(FindOwnersBaseline)->Unit(benchmark::kMicrosecond);

void FindOwners(benchmark::State& state) {
  VisitHexes<Continent>(
      state, [](const Continent& store, HexPos pos) { benchmark::DoNotOptimize(store.facade.GetOwnerAt(pos)); });
}
BENCHMARK(FindOwners)->Unit(benchmark::kMicrosecond);

// Builds the text on the first call and keeps it for later ones. Each number is followed by
// exactly one separator, a comma or, at the end of a row, a newline.
const std::string& MapText() {
  static const std::string text = [] {
    std::mt19937 random(1);
    constexpr int kTypes[] = {2, 3, 3, 3, 4, 5, 200, 203, 207, 212};
    std::string rows;
    for (int r = 0; r < 1024; ++r) {
      for (int q = 0; q < 1024; ++q)
        rows += std::to_string(kTypes[random() % std::size(kTypes)]) + (q < 1023 ? "," : "\n");
    }
    return rows;
  }();
  return text;
}

void ReadMapByFromChars(benchmark::State& state) {
  const std::string& text = MapText();
  for (auto _ : state) {
    // Allocated inside the loop, so the time includes creating the result.
    std::vector<std::int32_t> map(1024 * 1024);
    const char* next = text.data();
    // from_chars stops at the separator and the + 1 steps over it. After the last value, `next` is
    // exactly the end of the text. Errors are not checked, so this depends on the format that
    // MapText writes.
    for (std::int32_t& value : map) next = std::from_chars(next, text.data() + text.size(), value).ptr + 1;
    benchmark::DoNotOptimize(map.data());
  }
}
BENCHMARK(ReadMapByFromChars)->Unit(benchmark::kMicrosecond);

void ReadMap(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(HexUtils::ParseCSV(MapText()));
}
BENCHMARK(ReadMap)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace WorldShared
