#include <benchmark/benchmark.h>

#include <vector>

#include "standins/simulation/RulesForTest.h"

namespace Simulation {
namespace {

constexpr int kSteps = 3000, kUnits = 100;

// Calculates 100 seconds of a battle in which a hundred units fight all the time, because none of them can die.
void SimulateBattle(benchmark::State& state) {
  const RulesForTest rules;
  rules.Write("combat/commander_layouts.json", "{}");
  rules.Write("EntityConfigs.json", R"({
    "giant": {"Attributes": "Unit.Ground", "MaxHealth": 1e6, "Damage": 1, "FireRate": 1, "AttackRange": 1,
              "ChooseTargetRange": 20, "Speed": 3, "LogicRadius": 0.4}})");
  for (auto _ : state) {
    Battle battle;
    battle.LoadRules(rules.Path());
    for (const int side : {0, 1}) battle.AddPlayer(static_cast<int>(CombatPlayerType::PLAYER_TYPE_HUMAN), side);
    for (int i = 0; i < kUnits; ++i) {
      const float x = static_cast<float>(i / 20) + 2, z = static_cast<float>(i / 2 % 10) - 5;
      battle.DebugDeploy(i % 2, WylCommon::HashUtils::sGenHash("giant"), 1, {i % 2 ? x : -x, 0, z}, 0);
    }
    for (int step = 0; step < kSteps; ++step) battle.Step();
  }
}
BENCHMARK(SimulateBattle)->Unit(benchmark::kMillisecond);

// For comparison: the distances between all units are the least that a step has to calculate.
void CompareDistancesOfUnits(benchmark::State& state) {
  struct Position {
    float x, z;
  };
  std::vector<Position> positions(kUnits);
  for (int i = 0; i < kUnits; ++i) positions[i] = {static_cast<float>(i % 10), static_cast<float>(i / 10)};
  for (auto _ : state) {
    for (int step = 0; step < kSteps; ++step) {
      benchmark::DoNotOptimize(positions.data());
      int nearCount = 0;
      for (const Position& one : positions) {
        for (const Position& other : positions) {
          const float x = one.x - other.x, z = one.z - other.z;
          nearCount += x * x + z * z < 25;
        }
      }
      benchmark::DoNotOptimize(nearCount);
    }
  }
}
BENCHMARK(CompareDistancesOfUnits)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Simulation
