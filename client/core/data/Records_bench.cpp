/*
 * Generates one JSON text with 5000 units and measures several ways of turning it into a map of
 * Unit. The engine's ways are parsing to a tree and converting it, reading the text in one call,
 * and converting a tree that was parsed beforehand. The last benchmark uses RapidJSON and copies
 * member by member. They all start from the text that Rows returns and report rows per second, so
 * their figures can be compared.
 */
#include <benchmark/benchmark.h>

#include <random>

#include "client/core/data/JSON.h"
#include "client/core/data/RapidJsonForBench.h"
#include "engine/core/Class.h"

// Benchmarks reading rows of the game's rules as records, against hand-written code that does the same.
namespace Hux {
namespace {

using engine::Json;

// Rows fills this by position, as in {1, 10, 2.5f}, so the order of the fields matters.
struct Level {
  int level = 1;
  std::int64_t cost = 0;
  float seconds = 0;
  static void describe(auto& type) { Fields<&Level::level, &Level::cost, &Level::seconds>(type); }
};

struct Unit {
  std::string id, name, prefab, icon, faction;
  int tier = 0, slots = 0, health = 0, unlockLevel = 0;
  float damage = 0, range = 0, speed = 0, cooldown = 0, radius = 0;
  bool isVisible = true, isAir = false;
  std::vector<int> waves;
  std::vector<std::string> tags;
  std::vector<Level> levels;
  std::map<std::string, float> bonuses;
  // The engine learns the fields from this list, both for writing the text in Rows and for reading
  // it. A new field has to be added here and in ReadRecordsByRapidJson, or the benchmarks no
  // longer do the same work.
  static void describe(auto& type) {
    Fields<&Unit::id, &Unit::name, &Unit::prefab, &Unit::icon, &Unit::faction, &Unit::tier, &Unit::slots, &Unit::health,
           &Unit::unlockLevel, &Unit::damage, &Unit::range, &Unit::speed, &Unit::cooldown, &Unit::radius,
           &Unit::isVisible, &Unit::isAir, &Unit::waves, &Unit::tags, &Unit::levels, &Unit::bonuses>(type);
  }
};

using Units = std::map<std::string, Unit>;

// Frees a large block, as the client does early on: from then on, the allocator keeps more free memory instead of
// returning it to the system.
const bool hasFreedSomethingLarge = !std::vector<char>(30 << 20).empty();

const std::string& Rows() {
  // Built once, at the first call, and then shared by the benchmarks.
  static const std::string rows = [] {
    // The seed is fixed and the C++ standard defines the numbers of mt19937, so each run reads the
    // same text.
    std::mt19937 random(1);
    // Returns 0 to limit - 1. The remainder is used because the results of
    // std::uniform_int_distribution differ between standard libraries. Adding or moving a call
    // changes the values drawn after it.
    const auto number = [&](int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); };
    Units units;
    for (int i = 0; i < 5000; ++i) {
      const std::string id = "unit_" + std::to_string(i);
      // The map orders units by text, so unit_10 comes before unit_2.
      Unit& unit = units[id];
      unit.id = id;
      unit.name = "ID_UNIT_NAME_" + id;
      unit.prefab = "ent_" + id + "_01_pre";
      unit.icon = "icn_" + id;
      unit.faction = number(2) ? "north" : "south";
      for (int* integer : {&unit.tier, &unit.slots, &unit.health, &unit.unlockLevel}) *integer = number(3000);
      // Sevenths, such as 100 / 7 = 14.2857..., mostly have no finite decimal form, so the readers
      // get numbers with many digits.
      for (float* decimal : {&unit.damage, &unit.range, &unit.speed, &unit.cooldown, &unit.radius}) {
        *decimal = number(900) / 7.0f;
      }
      unit.isAir = number(4) == 0;
      unit.waves = {1, 2, number(9)};
      unit.tags = {"Unit.Ground", "infantry"};
      // Elements in braces are evaluated from left to right, so the second level's cost is drawn
      // before the third's.
      unit.levels = {{1, 10, 2.5f}, {2, number(1000), 30}, {3, number(100000), 600}};
      unit.bonuses = {{"damage", 1.25f}, {"health", 2}};
    }
    return engine::WriteRecord(units).ToText();
  }();
  return rows;
}

void ReadRecords(benchmark::State& state) {
  // The records are also destroyed within the loop, so freeing them is part of the measured time.
  // DoNotOptimize keeps the compiler from dropping the unused result.
  for (auto _ : state) benchmark::DoNotOptimize(engine::ReadRecord<Units>(JSON::Parse(Rows()), "Units.json"));
  // 5000 is the number of units that Rows makes, and must change together with it.
  state.SetItemsProcessed(state.iterations() * 5000);
}
BENCHMARK(ReadRecords)->Unit(benchmark::kMillisecond);

void ReadRecordsStrictly(benchmark::State& state) {
  // Takes the text straight to records, with no tree built here in between.
  for (auto _ : state) benchmark::DoNotOptimize(engine::ReadRecordText<Units>(Rows(), "Units.json"));
  state.SetItemsProcessed(state.iterations() * 5000);
}
BENCHMARK(ReadRecordsStrictly)->Unit(benchmark::kMillisecond);

void ReadRecordsFromTree(benchmark::State& state) {
  // Parsed outside the loop, so that just the conversion to records is measured. The gap to
  // ReadRecords is roughly the cost of parsing.
  const Json tree = JSON::Parse(Rows());
  for (auto _ : state) benchmark::DoNotOptimize(engine::ReadRecord<Units>(tree));
  state.SetItemsProcessed(state.iterations() * 5000);
}
BENCHMARK(ReadRecordsFromTree)->Unit(benchmark::kMillisecond);

void ReadRecordsByRapidJson(benchmark::State& state) {
  using Value = rapidjson::Value;
  for (auto _ : state) {
    // A new document for each pass, so allocating and freeing its memory counts here too.
    rapidjson::Document document;
    document.Parse(Rows().data(), Rows().size());
    Units units;
    for (const auto& [key, row] : document.GetObject()) {
      Unit& unit = units[std::string(key.GetString(), key.GetStringLength())];
      // ReadMember leaves the default in place if a row lacks the member. The lists and the map
      // below are looked up directly and must exist in each row.
      ReadMember(unit.id, row, "id");
      ReadMember(unit.name, row, "name");
      ReadMember(unit.prefab, row, "prefab");
      ReadMember(unit.icon, row, "icon");
      ReadMember(unit.faction, row, "faction");
      ReadMember(unit.tier, row, "tier");
      ReadMember(unit.slots, row, "slots");
      ReadMember(unit.health, row, "health");
      ReadMember(unit.unlockLevel, row, "unlockLevel");
      ReadMember(unit.damage, row, "damage");
      ReadMember(unit.range, row, "range");
      ReadMember(unit.speed, row, "speed");
      ReadMember(unit.cooldown, row, "cooldown");
      ReadMember(unit.radius, row, "radius");
      ReadMember(unit.isVisible, row, "isVisible");
      ReadMember(unit.isAir, row, "isAir");
      for (const Value& wave : row["waves"].GetArray()) unit.waves.push_back(wave.GetInt());
      for (const Value& tag : row["tags"].GetArray()) unit.tags.emplace_back(tag.GetString(), tag.GetStringLength());
      for (const Value& level : row["levels"].GetArray()) {
        Level& newLevel = unit.levels.emplace_back();
        ReadMember(newLevel.level, level, "level");
        ReadMember(newLevel.cost, level, "cost");
        ReadMember(newLevel.seconds, level, "seconds");
      }
      for (const auto& [name, value] : row["bonuses"].GetObject()) {
        unit.bonuses[std::string(name.GetString(), name.GetStringLength())] = value.GetFloat();
      }
    }
    benchmark::DoNotOptimize(units);
  }
  state.SetItemsProcessed(state.iterations() * 5000);
}
BENCHMARK(ReadRecordsByRapidJson)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Hux
