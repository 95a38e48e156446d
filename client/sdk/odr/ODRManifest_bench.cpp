/*
 * Measures three steps on one generated manifest: parsing its text, building an `ODRManifest` from
 * it, and listing the dependencies of one bundle. `Published` creates the text once and all
 * benchmarks share it, so their times refer to the same data.
 */
#include <benchmark/benchmark.h>

#include "client/core/data/JSON.h"
#include "client/sdk/odr/ODRManifest.h"

// The cost of a manifest with 100 archives and 2,000 bundles at login, compared with parsing the response itself.
namespace Hux::Zentro {
namespace {

using engine::Json;

// The bundles form six levels: each bundle needs two of the next level.
const std::string& Published() {
  static const std::string text = [] {
    const auto name = [](int i) { return "world_buildings_" + std::to_string(i); };
    Json wads;
    for (int i = 0; i < 2000; i += 20) {
      Json bundles, raw;
      for (int bundle = i; bundle < i + 20; ++bundle) {
        Json needed = Json::List();
        // Bundle 0 needs 333 and 334. The upper bound stops at the last bundle: 1665 needs 1998
        // and 1999, 1666 needs only 1999, and from 1667 on the list stays empty.
        for (int next = bundle + 333; next < std::min(bundle + 335, 2000); ++next) needed.Append(name(next));
        bundles.Append(
            Json::Table({{"name", name(bundle)}, {"offset", 100'000 * bundle}, {"index", bundle}, {"deps", needed}}));
        raw.Append(Json::Table({{"name", "Images/Buildings/" + name(bundle) + ".png"}, {"size", 20'000 + bundle}}));
      }
      wads.Append(Json::Table({{"name", "wad" + std::to_string(i)},
                               {"url", "https://content.example/4711/wad" + std::to_string(i) + ".zip"},
                               {"filename", "wad" + std::to_string(i) + ".wad"},
                               {"size", 2'000'000},
                               {"crc", 123456789},
                               {"zip_size", 1'900'000},
                               {"bundles", bundles},
                               {"raw", raw}}));
    }
    return Json::Table({{"cl", "4711"}, {"manifest", wads}}).ToText();
  }();
  return text;
}

void ParseManifestReply(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(JSON::Parse(Published()));
}
BENCHMARK(ParseManifestReply)->Unit(benchmark::kMicrosecond);

void CreateManifest(benchmark::State& state) {
  // Parsed outside the loop, so that only the manifest is timed. Each pass also destroys the
  // manifest it created.
  const Json build = JSON::Parse(Published());
  for (auto _ : state) benchmark::DoNotOptimize(ODRManifest(build).AllWadsSize);
}
BENCHMARK(CreateManifest)->Unit(benchmark::kMicrosecond);

// Bundle 0 is the top of the graph. Its chain has 69 names, counting repeats (2 + 4 + 8 + 16 + 32
// + 7), which is far below the limit, so this times `BuildChain` and not the fallback.
void ListBundleDependencies(benchmark::State& state) {
  const ODRManifest build(JSON::Parse(Published()));
  for (auto _ : state)
    benchmark::DoNotOptimize(build.GetFlattenedAssetBundleDependencies("world_buildings_0", /*addSelf=*/true));
}
BENCHMARK(ListBundleDependencies)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Hux::Zentro
