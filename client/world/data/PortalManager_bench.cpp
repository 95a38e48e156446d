/*
 * Runs two benchmarks over the same gzip frames, which Frames builds on its first call and then
 * returns from a static. ReadSectors unpacks each with DecompressText and reads typed records,
 * while ReadTreesByRapidJson inflates with zlib and stops at a generic tree. One iteration covers
 * all nine frames, so the reported time is for the set, not for a sector.
 */
#include <benchmark/benchmark.h>
#include <rapidjson/document.h>
#include <zlib.h>

#include <stdexcept>

#include "client/core/data/GzipStream.h"
#include "client/rules/world/SectorData.h"
#include "client/world/data/ClientContinentForTest.h"
#include "engine/core/Class.h"

// Measures how long a worker thread takes to unpack and read the nine sectors around the camera, with 500 entities
// each, compared to zlib with a tree of RapidJSON.
namespace {

using WorldShared::SectorData;

constexpr int kSectors = 9;
constexpr int kListedInEach = 500;
constexpr std::int64_t kMaxBytes = 64 << 20;

std::string UnpackBaseline(const engine::Bytes& packed) {
  z_stream stream{};
  // Adding 16 to MAX_WBITS makes zlib expect a gzip header instead of its own.
  inflateInit2(&stream, MAX_WBITS + 16);
  std::string text(1 << 20, '\0');
  stream.next_in = const_cast<Bytef*>(packed.data());
  stream.avail_in = static_cast<uInt>(packed.size());
  stream.next_out = reinterpret_cast<Bytef*>(text.data());
  stream.avail_out = static_cast<uInt>(text.size());
  // Z_FINISH asks for everything in one call, so a text longer than the 1,048,576 bytes of the
  // buffer ends here.
  if (inflate(&stream, Z_FINISH) != Z_STREAM_END) throw std::runtime_error("the text is too long");
  text.resize(stream.total_out);
  inflateEnd(&stream);
  return text;
}

const std::vector<engine::Bytes>& Frames() {
  static const std::vector<engine::Bytes> frames = [] {
    std::vector<engine::Bytes> packed;
    for (int i = 0; i < kSectors; ++i) {
      // The sectors form a 3 by 3 grid: i = 5 gives {2, 1}.
      SectorData sector({i % 3, i / 3});
      for (int n = 0; n < kListedInEach; ++n) {
        // For n = 10 the pair is {6, 2}; the pairs repeat after 64 entities, since both numbers
        // are taken modulo 64.
        auto entity = EntityForTest(WorldShared::EntityType::Army, fmt::format("5f0c2d7e9a1b{}-{}", i, n),
                                    {n * 7 % 64, n * 13 % 64}, n / 4, 1'700'000'000'000 + n);
        sector.entities[entity->eid] = std::move(entity);
      }
      packed.push_back(Hux::CompressText(engine::WriteRecord(sector).ToText()));
    }
    return packed;
  }();
  return frames;
}

void ReadSectors(benchmark::State& state) {
  for (auto _ : state) {
    for (const engine::Bytes& frame : Frames()) {
      const std::string text = Hux::DecompressText(frame, kMaxBytes);
      benchmark::DoNotOptimize(engine::ReadRecordText<std::shared_ptr<SectorData>>(text, "a sector"));
    }
  }
}
BENCHMARK(ReadSectors)->Unit(benchmark::kMillisecond);

void ReadTreesByRapidJson(benchmark::State& state) {
  for (auto _ : state) {
    for (const engine::Bytes& frame : Frames()) {
      const std::string text = UnpackBaseline(frame);
      rapidjson::Document tree;
      tree.Parse(text.data(), text.size());
      benchmark::DoNotOptimize(tree);
    }
  }
}
BENCHMARK(ReadTreesByRapidJson)->Unit(benchmark::kMillisecond);

}  // namespace
