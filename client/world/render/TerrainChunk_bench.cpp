/*
 * Times TerrainChunk::DetermineCells over a window of 50 by 40 cells, with a simple nested loop
 * over as many cells as the yardstick. Both run on a map filled with one hex type, so the results
 * say nothing about mixed terrain. The map, the tables and the chunk are built before the timed
 * loops and don't count.
 */
#include <benchmark/benchmark.h>

#include "client/rules/data/GameData.h"
#include "client/rules/world/OpenHexMap.h"
#include "client/world/render/TerrainChunk.h"
#include "engine/scene/World.h"

// The worker's task whenever the camera has moved by a cell, compared with a plain walk over two tables of the same
// size.
namespace {

constexpr int kWindowWidth = 50, kWindowHeight = 40, kMapSize = 64;

std::shared_ptr<WorldShared::HexTypeMap> MakeJungle() {
  WorldShared::HexGrid<std::int32_t> types(kMapSize, kMapSize);
  for (int r = 0; r < kMapSize; ++r)
    std::fill_n(types.Row(r), kMapSize, static_cast<int>(WorldShared::eHexType::Jungle_M));
  return std::make_shared<WorldShared::HexTypeMap>(std::move(types));
}

void FillTerrainWindow(benchmark::State& state) {
  engine::World world;
  const GameData data(std::make_shared<Rules>(), std::make_shared<WorldRules>(), std::make_shared<BalanceData>());
  const auto tables = std::make_shared<TerrainTables>(MakeJungle(), kMapSize, kMapSize, data.GetWorldRules());
  const WorldShared::OpenHexMap open(kMapSize, kMapSize);
  TerrainChunk chunk;
  chunk.Begin(tables, open, {5, 5}, kWindowWidth, kWindowHeight);
  for (auto _ : state) chunk.DetermineCells();
}
BENCHMARK(FillTerrainWindow)->Unit(benchmark::kMicrosecond);

void FillTerrainWindowBaseline(benchmark::State& state) {
  const auto jungle = MakeJungle();
  std::vector<TerrainChunk::Cell> cells(kWindowWidth * kWindowHeight);
  for (auto _ : state) {
    for (int y = 0; y < kWindowHeight; ++y) {
      for (int x = 0; x < kWindowWidth; ++x) {
        const int type = jungle->GetAt(5 + x, 5 + y);
        int around = 0;
        // Six reads at offsets of 0 to 2 in x and 0 to 1 in y imitate a look at the neighbors. The
        // largest indices are 5 + 49 + 2 = 56 and 5 + 39 + 1 = 45, so both stay below kMapSize.
        for (int i = 0; i < 6; ++i) around += jungle->GetAt(5 + x + i % 3, 5 + y + i / 3) == type;
        cells[y * kWindowWidth + x].topper = {around, static_cast<float>(type)};
      }
    }
    // Without this the compiler could drop the writes to `cells`, because nothing reads them.
    benchmark::DoNotOptimize(cells.data());
  }
}
BENCHMARK(FillTerrainWindowBaseline)->Unit(benchmark::kMicrosecond);

}  // namespace
