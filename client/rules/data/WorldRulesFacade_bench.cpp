/*
 * Times the facade's item lookup and a hash map's on the same 1000 ids in the same order, so that
 * the two results can be compared directly.
 */
#include <benchmark/benchmark.h>

#include <random>
#include <unordered_map>

#include "client/rules/data/BalanceData.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/data/WorldRulesFacade.h"

// Compares item lookups, of which screens make hundreds, with std::unordered_map. They may take at most 1.2 times as
// long.
namespace {

const std::vector<std::string>& ItemIds() {
  static const std::vector<std::string> ids = [] {
    std::vector<std::string> shuffledIds;
    for (int i = 0; i < 1000; ++i) shuffledIds.push_back("consumable_speedup_" + std::to_string(i));
    // The constant seed repeats the same order from run to run.
    std::ranges::shuffle(shuffledIds, std::mt19937(1));
    return shuffledIds;
  }();
  return ids;
}

void GetItemConfig(benchmark::State& state) {
  WorldRules rules;
  for (const std::string& id : ItemIds()) rules.Items.Add(id);
  // Empty balance data is enough, but the index refuses a facade that was never initialized.
  const BalanceData balanceData;
  BalanceDataFacade balance;
  balance.Init(balanceData);
  WorldRulesFacade facade;
  facade.Init(rules, balance);
  for (auto _ : state) {
    // One iteration is 1000 lookups. DoNotOptimize keeps the compiler from dropping results that
    // nobody uses.
    for (const std::string& id : ItemIds()) benchmark::DoNotOptimize(facade.GetItemConfig(id));
  }
}
BENCHMARK(GetItemConfig);

void GetItemConfigByHashMap(benchmark::State& state) {
  std::unordered_map<std::string, Item> items;
  for (const std::string& id : ItemIds()) items[id];
  for (auto _ : state) {
    // The result of find needs no check, since each id was inserted above.
    for (const std::string& id : ItemIds()) benchmark::DoNotOptimize(&items.find(id)->second);
  }
}
BENCHMARK(GetItemConfigByHashMap);

}  // namespace
