// Compares downloading and unpacking an archive with running unzip on the same file.

#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <cstdlib>
#include <random>

#include "client/assets/download/DownloadExtractor.h"
#include "client/core/runtime/Coroutines.h"
#include "engine/assets/Zip.h"
#include "engine/core/AtomicFile.h"
#include "engine/platform/TemporaryFolder.h"
#include "engine/scene/World.h"
#include "standins/backend/FileServer.h"

namespace Hux {
namespace {

// Input for both benchmarks: 40 entries of about 2 MB each, 80 MB unpacked. The generator has its
// default seed, so the text is the same each time.
struct Archive {
  Archive() {
    std::mt19937 random;
    std::vector<std::pair<std::string, std::string>> entries;
    for (int i = 0; i < 40; ++i) {
      std::string text;
      while (text.size() < 2'000'000) text += "unit " + std::to_string(random() % 100'000) + ", ";
      entries.emplace_back("bundles/" + std::to_string(i), std::move(text));
    }
    engine::WriteFile(file, engine::Zip(entries));
  }
  const engine::TemporaryFolder folder;
  const std::string file = folder.Path() + "/maps.zip";
  const std::string out = folder.Path() + "/out";
};
// Built on first use. Both benchmarks call this before their timed loops, so making the archive
// isn't measured.
Archive& TheArchive() {
  static Archive archive;
  return archive;
}

void Unzip(benchmark::State& state) {
  const Archive& archive = TheArchive();
  for (auto _ : state) {
    if (std::system(fmt::format("unzip -q -o '{}' -d '{}'", archive.file, archive.out).c_str()) != 0)
      state.SkipWithError("unzip is missing or failed");
    state.PauseTiming();
    std::filesystem::remove_all(archive.out);
    state.ResumeTiming();
  }
}
BENCHMARK(Unzip)->Unit(benchmark::kMillisecond)->UseRealTime();

void DownloadAndExtract(benchmark::State& state) {
  const Archive& archive = TheArchive();
  engine::World world;
  const standins::FileServer server(archive.folder.Path());
  for (int run = 0; auto _ : state) {
    bool isOver = false;
    const auto finish = [&](std::string, DownloadExtractor::DownloadError, bool isComplete, std::vector<std::string>,
                            bool) {
      isOver = true;
      if (!isComplete) state.SkipWithError("the archive was not extracted completely");
    };
    // A new query per run gives each its own entry in the extractor's cache. The single empty
    // descriptor is needed because an empty list would count as complete and download nothing.
    const auto extractor = std::make_shared<DownloadExtractor>(
        server.Url() + "/maps.zip?" + std::to_string(++run), 0, archive.out,
        std::vector<DownloadExtractor::FileDescriptor>{{}}, nullptr, nullptr, nullptr, finish, 0);
    // The default pause of 1 ms before each block would add about 20 seconds for 80 MB in blocks
    // of 4096 bytes.
    extractor->SetYieldingFactor(0);
    Coroutines::Run(extractor->Start());
    // The routine advances only while the world runs frames, and finish refers to locals of this
    // run, so the loop must last until it is called.
    while (!isOver) {
      world.RunFrame();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    state.PauseTiming();
    // Files left behind would be found intact in the next run and not written again.
    std::filesystem::remove_all(archive.out);
    state.ResumeTiming();
  }
}
BENCHMARK(DownloadAndExtract)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace Hux
