/*
 * Times the building of the rules facade from generated tables, and the lookups by id and by
 * attribute that it answers afterwards. ManyRows generates the tables: InstallRules makes its own
 * at two sizes, while the building lookups share one static small game and one shuffled list of
 * ids. GetBuildingConfig and HasAttribute are each followed by a plain standard-library
 * counterpart, so that their times can be judged against it in the same run. Facades return
 * pointers into the tables, so the tables must outlive them.
 */
#include <benchmark/benchmark.h>

#include <random>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "client/rules/data/UnitRows.h"
#include "client/rules/data/WorldMapRows.h"

namespace {

// The tables of a small game, or of one that is `size` times as large.
struct ManyRows {
  // Size 1 gives 20 types of 10 levels, so 200 building rows, with 10 units and 100 items; size 50
  // gives 10,000 building rows. The balance data keeps its default values.
  explicit ManyRows(int size) {
    for (int type = 0; type < 20 * size; ++type) {
      for (int level = 0; level < 10; ++level) AddBuilding(type, level);
    }
    for (int i = 0; i < 10 * size; ++i) AddUnit("unit_" + std::to_string(i));
    for (int i = 0; i < 100 * size; ++i) worldRules.Items.Add("item_" + std::to_string(i));
    balance.Init(balanceData);
  }

  // Odd types are harvesters and even ones craft, while the faction changes after two types, so
  // both factions get both classes. Type 7 is a harvester, and 7 % 4 = 3 makes it Tehlani.
  void AddBuilding(int type, int level) {
    const auto id = [&](int level) { return fmt::format("building_{}_{}", type, level); };
    BuildingConfig& row = rules.BuildingConfigs.Add(id(level));
    row.id = id(level);
    row.Level = level;
    row.BuildOption = 1;
    row.BuildingType = InternedString(fmt::format("Building{}", type));
    row.BuildingClass = InternedString(type % 2 ? BuildingConfig::HARVESTER : BuildingConfig::CRAFTING);
    row.Faction = InternedString(type % 4 < 2 ? "Kovant" : "Tehlani");
    // Type 7 at level 3 gets "item_7|item_10". At level 0 both names are equal, so the indexer
    // also meets a row that lists an item twice.
    row.UnlockOptions = fmt::format("item_{}|item_{}", type % 30, type % 30 + level);
    // Level 9 ends the chain. Pointing it back at an earlier level would make the indexer throw
    // because of a cycle.
    if (level < 9) row.UpgradesTo = id(level + 1);
    row.OnRead();
    if (type % 2 == 0) return;
    HarvesterConfig& harvester = rules.HarvesterConfig.Add(id(level));
    harvester.Level = level;
    harvester.BuildingTypeList = {std::string(row.BuildingType)};
  }

  // The keys run from "unit_0_lv1" to "unit_0_lv10", the form from which the indexer takes the
  // rank number. With startsAtLevel 3 it gathers ranks 1 to 3 and adds up their three costs of 5.
  void AddUnit(const std::string& id) {
    rules.UnitConfigs.Add(id).startsAtLevel = 3;
    for (int level = 1; level <= 10; ++level) {
      const std::string key = fmt::format("{}_lv{}", id, level);
      UnitRankConfig& rank = rules.UnitRankConfigs.Add(key);
      rank.unitId = id;
      RedeemerObject& cost = rank.upgradeCosts.emplace_back();
      cost.data = "shard";
      cost.quantity = 5;
      rules.UnitTrainingConfigs.Add(key).unitId = InternedString(id);
    }
  }

  Rules rules;
  WorldRules worldRules;
  BalanceData balanceData;
  // Declared after balanceData, so it is destroyed before the data it was initialised from.
  BalanceDataFacade balance;
};

// Installing blocks the main thread, so it may take at most 5 ms for either size.
void InstallRules(benchmark::State& state) {
  // Built once per size and outside the loop, so generating the rows is not timed.
  const ManyRows rows(static_cast<int>(state.range(0)));
  for (auto _ : state) {
    // On the heap, so that reset() can destroy it during the pause. A local facade would be
    // destroyed at the end of the loop body, with the timer running.
    auto facade = std::make_unique<RulesFacade>();
    facade->Init(rows.rules, rows.worldRules, rows.balance);
    state.PauseTiming();  // the client never frees its rules, so their destruction does not count
    facade.reset();
    state.ResumeTiming();
  }
}
BENCHMARK(InstallRules)->Arg(1)->Arg(50)->Unit(benchmark::kMillisecond);

// The benchmarks below look up ids in random order, like screens that show what the player owns.
const ManyRows& SmallGame() {
  static const ManyRows rows(1);
  return rows;
}
const std::vector<std::string>& ShuffledIds() {
  static const std::vector<std::string> ids = [] {
    std::vector<std::string> all;
    for (const auto& [id, row] : SmallGame().rules.BuildingConfigs) all.push_back(id);
    // The fixed seed gives the same order in each run, which keeps the results comparable.
    std::shuffle(all.begin(), all.end(), std::mt19937(1));
    return all;
  }();
  return ids;
}

void GetBuildingConfig(benchmark::State& state) {
  RulesFacade facade;
  facade.Init(SmallGame().rules, SmallGame().worldRules, SmallGame().balance);
  for (auto _ : state) {
    // One iteration looks up all 200 ids, so the reported time is that of 200 lookups.
    for (const std::string& id : ShuffledIds())
      benchmark::DoNotOptimize(facade.GetBuildingConfig(id, /*allowInvalid=*/false));
  }
}
BENCHMARK(GetBuildingConfig);

// The counterpart for GetBuildingConfig: copies of the same rows in a standard hash map, searched
// for the same ids in the same order.
void GetBuildingConfigByHashMap(benchmark::State& state) {
  std::unordered_map<std::string, BuildingConfig> map;
  for (const auto& [id, row] : SmallGame().rules.BuildingConfigs) map.emplace(id, row);
  for (auto _ : state) {
    for (const std::string& id : ShuffledIds()) benchmark::DoNotOptimize(map.find(id));
  }
}
BENCHMARK(GetBuildingConfigByHashMap);

void HasAttribute(benchmark::State& state) {
  EntityConfig tank;
  // The attribute that is looked up comes last of the four, as in the baseline below.
  tank.Attributes = "Unit.Ground.Secondary.DirectDamage";
  tank.OnRead();
  for (auto _ : state) benchmark::DoNotOptimize(tank.HasAttribute("DirectDamage"));
}
BENCHMARK(HasAttribute);

void HasAttributeBaseline(benchmark::State& state) {
  const std::vector<std::string> words = {"Unit", "Ground", "Secondary", "DirectDamage"};
  for (auto _ : state) {
    bool found = false;
    // Comparing stops once the word is found, but as it is the last one, all four words are
    // compared.
    for (const std::string& word : words) found = found || word == "DirectDamage";
    benchmark::DoNotOptimize(found);
  }
}
BENCHMARK(HasAttributeBaseline);

}  // namespace
