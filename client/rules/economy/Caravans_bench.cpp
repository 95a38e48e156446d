/*
 * Times Caravans::AddBoats on an empty post and, as a yardstick, two plain lookups per good, so
 * the ratio tells what drawing orders costs beyond reading the rules. Both benchmarks first build
 * a Fair, which generates the goods as JSON and sets up the rules that are then read through
 * RulesFacade. This setup stays outside the timed loops.
 */
#include <benchmark/benchmark.h>

#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/DataForTest.h"
#include "client/rules/economy/Caravans.h"
#include "client/rules/economy/TraderForTest.h"
#include "client/rules/goods/StorageRules.h"

// Compares giving boats new orders, out of 500 goods, with a single pass over these goods.
namespace {

constexpr int kGoods = 500;

// Puts the comma before each good but the first, since JSON allows none after the last. The goods
// share the attribute "made", which the rules below list for the Pier.
std::string GoodsToTrade() {
  std::string rows = "{";
  for (int i = 0; i < kGoods; ++i) {
    rows +=
        fmt::format(R"({}"good_{}": {{"id": "good_{}", "type": 1, "rarity": 1, "faction": "All", "attributes": ["made"],
                           "calculatedValue": 1, "minSHLevelToTrade": 1}})",
                    i ? "," : "", i, i);
  }
  return rows + "}";
}

// The order of the members matters: `goods` is initialized first because `data` reads it.
struct Fair {
  const std::string goods = GoodsToTrade();
  const DataForTest data{
      {"Items.json", goods},
      {"StorageConfig.json", R"({"RawMaterial": {"id": "RawMaterial", "byRarity": [{"max": 0}, {"max": 100}]}})"},
      {"BuildingConfigs.json", R"({"pier_01": {"id": "pier_01", "Level": 1, "BuildingType": "Pier"}})"},
      {"TradingPostBuildingConfig.json", R"({"pier_01": {"id": "pier_01", "unlocks": ["a", "b", "c", "d"]}})"},
      {"TradingPostCaravansUnlocks.json",
       R"({"a": {"boatId": "a"}, "b": {"boatId": "b"}, "c": {"boatId": "c"}, "d": {"boatId": "d"}})"},
      {"TradingPostCaravansDifficulty.json",
       R"({"a": {"id": "a", "boatId": "a", "strongholdLevel": "0>9", "weight": 1, "orders": ["small", "small", "small"]}})"},
      {"TradingPostOrders.json", R"({"all": {"id": "all", "strongholdLevel": "0>9", "values": {"small": "1>9"}}})"},
      {"global_values.json", R"({
        "TradingPostAttributes": {"Pier": ["made"]}, "TradingPostMaxOrdersWithSameItem": 1,
        "TradingPostInventoryCapPercent": {"Pier": [{"SHLevel": 0, "Caps": {"made": 0.1}}]}})"}};
  const TraderForTest trader;
};

void CreateOrdersForFourBoats(benchmark::State& state) {
  const Fair fair;
  const BuildingConfig& pier = *RulesFacade::Instance().GetBuildingConfig("pier_01", /*allowInvalid=*/false);
  for (auto _ : state) {
    // The post must be new in each iteration. AddBoats only adds boats that are lacking, so a
    // reused post would leave nothing to measure after the first round. The fixed uid 7 gives the
    // same seed each time.
    Caravans::Post post;
    Caravans::AddBoats(post, 7, {pier, fair.trader, 1'000'000});
    benchmark::DoNotOptimize(post);
  }
}
BENCHMARK(CreateOrdersForFourBoats)->Unit(benchmark::kMicrosecond);

void CreateOrdersForFourBoatsBaseline(benchmark::State& state) {
  const Fair fair;
  const RulesFacade& rules = RulesFacade::Instance();
  for (auto _ : state) {
    for (const auto& [id, item] : rules.worldRules->Items) {
      benchmark::DoNotOptimize(StorageRules::CapOf(&item, fair.trader, 1'000'000));
      benchmark::DoNotOptimize(rules.GetItemCraftSources(id, "Tehlani"));
    }
  }
}
BENCHMARK(CreateOrdersForFourBoatsBaseline)->Unit(benchmark::kMicrosecond);

}  // namespace
