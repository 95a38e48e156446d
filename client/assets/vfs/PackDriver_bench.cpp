/*
 * Measures PackDriver::Exists with 1 to 1000 packs of 100 files each. Storage claims to have every
 * file, so the timing contains no disk access.
 */
#include <benchmark/benchmark.h>

#include "client/assets/vfs/Manager.h"
#include "client/assets/vfs/PackDriver.h"
#include "engine/core/Format.h"
#include "engine/scene/World.h"

namespace Hux::FileSystem {
namespace {

struct Storage : Driver {
  std::string Name() const override { return "storage"; }
  bool Exists(const std::string& filename, std::string& url, FindOptions) override {
    url = filename;
    return true;
  }
};

// A lookup costs the same with 1 pack and with 1000.
void FindInPacks(benchmark::State& state) {
  const engine::World world;
  Manager manager;
  manager.AddDriver(std::make_unique<Storage>());
  manager.AddSearchPath("storage", SearchOrder::First);
  PackDriver& packs = *manager.GetDriver<PackDriver>();
  for (int pack = 0; pack < state.range(0); ++pack) {
    engine::Json files = engine::Json::List();
    for (int file = 0; file < 100; ++file) files.Append(engine::Format("UI/Icons/Pack{0}/Icon{1}.png", pack, file));
    // Since the table is passed in, no request is sent and the loop has nothing to wait for.
    packs.Mount(std::to_string(pack), "", SearchOrder::First, engine::Json::Table({{"files", files}}));
  }
  std::string url;
  for (auto _ : state) {
    // Pack 0 was mounted first and each later pack went in front of it, so it is last in search
    // order: the worst case for a search that went through the packs one by one.
    if (!packs.Exists("ui/icons/pack0/icon50", url, FindOptions::IgnoreCase | FindOptions::IgnoreExt)) {
      state.SkipWithError("the file was not found");
    }
  }
}
BENCHMARK(FindInPacks)->RangeMultiplier(10)->Range(1, 1000);

}  // namespace
}  // namespace Hux::FileSystem
