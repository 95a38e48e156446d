/*
 * Measures looking up buildings and finding room for them in a completely filled town. Each
 * benchmark creates its FullTown before the timed loop, so only the lookup itself is measured. The
 * town is read from JSON through the base manager, with rules made for the purpose.
 */
#include <benchmark/benchmark.h>

#include "client/core/data/JSON.h"
#include "client/region/BaseManager.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/GameData.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "engine/scene/World.h"

namespace {

// A region with a building on every other cell, each with its own row in the rules.
struct FullTown {
  static constexpr int kSide = 20, kBuildings = kSide * kSide;

  FullTown() {
    Hux::Zentro::Config config;
    config.ApiEndpoint = "http://127.0.0.1:1";
    auto* bases = Hux::Zentro::Hub::Create(config).AddManager<BaseManager>();
    engine::Json buildings = engine::Json::List();
    // Fills the region row by row: building 0 is at (1, 1), 19 at (39, 1), 20 at (1, 3) and 399 at
    // (39, 39).
    for (int i = 0; i < kBuildings; ++i) {
      buildings.Append(
          engine::Json::Table({{"entityId", fmt::format("e{}", i)},
                               {"buildingConfigId", NameOf(i)},
                               {"pos", engine::Json::Table({{"px", 1 + i % kSide * 2}, {"py", 1 + i / kSide * 2}})}}));
    }
    bases->Async("baseUpdated", engine::Json::Table({{"baseId", "b"}, {"buildingData", buildings}}));
    town = bases->HomeBase();
  }

  static std::string NameOf(int i) { return fmt::format("tl_building{}_01", i); }
  static std::unique_ptr<const GameData> MakeRules() {
    const auto rules = std::make_shared<Rules>();
    // Makes one row more than there are buildings. The last, number 400, stands for a new building
    // that is not in the town yet.
    for (int i = 0; i <= kBuildings; ++i) {
      BuildingConfig& row = rules->BuildingConfigs.Add(NameOf(i));
      row.id = NameOf(i);
      // Levels run from 1 to 5 and types alternate, so half of the buildings are huts. The first
      // hut of level 5 is number 9, and many others tie with it.
      row.Level = 1 + i % 5;
      row.BuildingType = InternedString(i % 2 ? "Hut" : "Mill");
      row.Footprint = InternedString("2|2");
      row.OnRead();
    }
    const auto balance = std::make_shared<BalanceData>();
    balance->client_config = std::make_shared<ClientConfig::Info>();
    balance->client_config->RegionConfig = {2 * kSide, 2 * kSide, 1, 1};
    return std::make_unique<const GameData>(rules, std::make_shared<WorldRules>(), balance);
  }

  // The order of these members matters. The rules are created and put to use before the
  // constructor's body reads the town, and they are destroyed after everything declared below
  // them.
  const std::unique_ptr<const GameData> rules = MakeRules();
  const GameData::Use use{*rules};
  engine::World world;
  std::shared_ptr<BaseData> town;
  const BuildingConfig& another = *rules->GetRules().GetBuildingConfig(NameOf(kBuildings), /*allowInvalid=*/false);
};

void FindHighestOfType(benchmark::State& state) {
  const FullTown full;
  for (auto _ : state) benchmark::DoNotOptimize(LocalBuildingUtils::GetHighestLevelBuildingOfType("Hut"));
}
BENCHMARK(FindHighestOfType);

// The lower bound for the benchmark above: the rows need not be looked up.
void FindHighestOfTypeBaseline(benchmark::State& state) {
  const FullTown full;
  std::vector<const BuildingConfig*> rows;
  // Collects the rows outside the timed loop, which leaves only the comparisons to measure.
  for (const auto& building : full.town->buildingData) rows.push_back(building->Config());
  for (auto _ : state) {
    const BuildingConfig* highest = nullptr;
    for (const BuildingConfig* row : rows) {
      // Only a strictly higher level replaces the row found, so the first of equals stays.
      if (row->BuildingType == "Hut" && (!highest || row->Level > highest->Level)) highest = row;
    }
    benchmark::DoNotOptimize(highest);
  }
}
BENCHMARK(FindHighestOfTypeBaseline);

// Runs in each frame while a building is dragged.
void CheckBuildingPlacement(benchmark::State& state) {
  const FullTown full;
  // This is (39, 39), the position of the last building in the list.
  const RegionPos last(2 * FullTown::kSide - 1, 2 * FullTown::kSide - 1);
  for (auto _ : state) benchmark::DoNotOptimize(RegionViewUtils::IsBuildingEncroaching(full.another, last));
}
BENCHMARK(CheckBuildingPlacement);

// Runs when a building is dropped where everything is occupied.
void FindPositionInFullTown(benchmark::State& state) {
  const FullTown full;
  // Starts near the middle of the region. As no position is free, the search can't end early with
  // a result.
  for (auto _ : state) benchmark::DoNotOptimize(RegionViewUtils::FindValidBuildingPos(full.another, {20, 20}));
}
BENCHMARK(FindPositionInFullTown)->Unit(benchmark::kMicrosecond);

}  // namespace
