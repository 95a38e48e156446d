#include <benchmark/benchmark.h>

#include "client/region/life/NavGround.h"

namespace {

// The ground of the town, in grid cells. A cell is two world units wide.
const RegionPos kGroundOrigin(1, 1), kGroundSize(41, 41);

// Returns the areas of 25 houses, in five rows with streets between them.
std::vector<engine::Rect> Houses() {
  std::vector<engine::Rect> houses;
  for (int i = 0; i < 25; ++i) houses.emplace_back(3 + i % 5 * 8, 3 + i / 5 * 8, 5, 5);
  return houses;
}

void CreateNavGround(benchmark::State& state) {
  const auto houses = Houses();
  for (auto _ : state) benchmark::DoNotOptimize(NavGround(kGroundOrigin, kGroundSize, houses));
}
BENCHMARK(CreateNavGround);

void FindPathAcrossTown(benchmark::State& state) {
  const NavGround ground(kGroundOrigin, kGroundSize, Houses());
  for (auto _ : state) benchmark::DoNotOptimize(ground.FindPath({3, 0, 3}, {81, 0, 70}));
}
BENCHMARK(FindPathAcrossTown);

}  // namespace
