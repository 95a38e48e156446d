/*
 * Measures how fast JSON text is parsed, written and searched. All benchmarks share one generated
 * text, which is built on first use. Reading and writing each come as a pair, one for JSON and one
 * for RapidJSON, which do the same work on the same text, so their throughputs can be compared
 * directly.
 */
#include <benchmark/benchmark.h>
#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <random>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"

// Benchmarks reading and writing a login response of 5 MB, against RapidJSON, which is known for its speed.
namespace Hux {
namespace {

using engine::Json;

const std::string& Payload() {
  static const std::string payload = [] {
    // The fixed seed gives the same text in each run. The C++ standard defines the output of
    // mt19937 but not that of its distributions, so `number` takes a remainder instead.
    std::mt19937 random(1);
    const auto number = [&](int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); };
    const auto id = [&] { return std::to_string(1'000'000'000'000 + number(1 << 30)); };
    // Eighths end after at most three decimals, such as 0.125, while sevenths such as 1/7 fill all
    // digits of a double, so both short and long fractions are parsed.
    const auto position = [&] { return Json::Table({{"x", number(4000) / 8.0}, {"y", number(4000) / 7.0}}); };
    const char* types[] = {"harvester", "barracks", "storage_large", "command_center", "wall", "research_laboratory"};

    Json bases;
    std::size_t size = 0;
    while (size < 5'000'000) {
      Json buildings, units;
      for (int i = 0; i < 40; ++i) {
        // About half of the buildings have null as their finish time.
        buildings.Append(Json::Table({{"id", id()},
                                      {"type", types[number(6)]},
                                      {"level", number(30)},
                                      {"position", position()},
                                      {"finishTime", number(2) ? Json(1'600'000'000 + number(1 << 20)) : Json()},
                                      {"isActive", number(2) == 1}}));
      }
      for (int i = 0; i < 15; ++i) {
        units.Append(Json::Table({{"unitType", "unit_infantry_" + std::to_string(number(50))},
                                  {"count", number(10000)},
                                  {"health", number(1000) / 1000.0}}));
      }
      Json base = Json::Table({{"playerId", id()},
                               {"name", "Player \"" + std::to_string(number(100000)) + "\" of the north"},
                               {"score", number(1 << 30)},
                               {"buildings", buildings},
                               {"army", Json::Table({{"commander", id()}, {"units", units}, {"position", position()}})},
                               {"tags", Json::List({1, 2, 3, "elite", true})}});
      // The base is written here only to learn its length, which brings the whole text to slightly
      // more than 5 MB.
      size += base.ToText().size();
      bases.Append(std::move(base));
    }
    return Json::Table({{"result", Json::Table({{"bases", bases}})}, {"error", nullptr}}).ToText();
  }();
  return payload;
}

void ReadJson(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(JSON::Parse(Payload()));
  // Makes the report show bytes per second besides the time.
  state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * Payload().size()));
}
BENCHMARK(ReadJson)->Unit(benchmark::kMillisecond);

void ReadJsonByRapidJson(benchmark::State& state) {
  for (auto _ : state) {
    // Created anew in each pass, so that allocating and freeing the tree are timed, as they are
    // for JSON::Parse.
    rapidjson::Document document;
    document.Parse(Payload().data(), Payload().size());
    benchmark::DoNotOptimize(document);
  }
  state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * Payload().size()));
}
BENCHMARK(ReadJsonByRapidJson)->Unit(benchmark::kMillisecond);

void WriteJson(benchmark::State& state) {
  // Parsed before the loop, so that only writing is timed.
  const Json tree = JSON::Parse(Payload());
  for (auto _ : state) benchmark::DoNotOptimize(JSON::Stringify(tree));
  state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * Payload().size()));
}
BENCHMARK(WriteJson)->Unit(benchmark::kMillisecond);

void WriteJsonByRapidJson(benchmark::State& state) {
  rapidjson::Document document;
  document.Parse(Payload().data(), Payload().size());
  for (auto _ : state) {
    // A new buffer has to grow from empty each time, like the string that JSON::Stringify returns.
    rapidjson::StringBuffer buffer;
    rapidjson::Writer writer(buffer);
    document.Accept(writer);
    benchmark::DoNotOptimize(buffer.GetString());
  }
  state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * Payload().size()));
}
BENCHMARK(WriteJsonByRapidJson)->Unit(benchmark::kMillisecond);

void FindInJsonByPath(benchmark::State& state) {
  const Json tree = JSON::Parse(Payload());
  // The numbers in the path select items of lists. Both items exist: 5 MB hold far more than eight
  // bases, and each base has 15 units.
  for (auto _ : state) benchmark::DoNotOptimize(Dot::Integer("result.bases.7.army.units.3.count", tree));
}
BENCHMARK(FindInJsonByPath);

}  // namespace
}  // namespace Hux
