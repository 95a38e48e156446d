/*
 * Measures how many rows of attacks per second PopulateTable reads from JSON and from CSV, with a
 * RapidJSON reader as the yardstick. AttacksAsJson and AttacksAsCsv generate the same rows in both
 * formats and keep the text in a static, so iterations share it. Read runs the two measurements of
 * PopulateTable, and the file name it passes on selects both the field and the format. The columns
 * must stay the same in both generators and in the RapidJSON reader, or the times no longer
 * compare equal work.
 */
#include <benchmark/benchmark.h>

#include "client/core/data/RapidJsonForBench.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/RulesHelper.h"

// Reads files of rules, and compares that with readers written by hand.
namespace {

// Also the number of items counted per iteration, which turns the results into rows per second.
constexpr int kRows = 5000;

std::string KeyOf(int row) { return "atk_" + std::to_string(row); }

const std::string& AttacksAsJson() {
  static const std::string text = [] {
    engine::Json rows = engine::Json::Table();
    for (int i = 0; i < kRows; ++i) {
      // The values vary with the row so that the text is not uniform. Row 10 gets prj_10,
      // DirectAtTarget as 10 % 3 = 1, a PreFire of 3 / 10.0 = 0.3, a PostFire of 1 / 8.0 = 0.125
      // and an IsMelee of 0.
      rows.Set(KeyOf(i), engine::Json::Table({{"id", KeyOf(i)},
                                              {"ProjectileEntityConfig", "prj_" + std::to_string(i % 90)},
                                              {"Behavior", i % 3 ? "DirectAtTarget" : "DirectAtPosition"},
                                              {"Type", "None"},
                                              {"SourceOffset", "0,1.4,0.4"},
                                              {"PreFire", i % 7 / 10.0},
                                              {"PreBurst", 0.1},
                                              {"PostBurst", 0.25},
                                              {"PostFire", i % 9 / 8.0},
                                              {"IsMelee", i % 2},
                                              {"RadiusAoE", 1.5}}));
    }
    return rows.ToText();
  }();
  return text;
}

const std::string& AttacksAsCsv() {
  static const std::string text = [] {
    std::string rows =
        "id,ProjectileEntityConfig,Behavior,Type,SourceOffset,PreFire,PreBurst,PostBurst,PostFire,IsMelee,RadiusAoE\n";
    for (int i = 0; i < kRows; ++i) {
      // The offset contains commas and must be quoted. Without the quotes a line would have 13
      // values for 11 columns and be refused.
      rows += fmt::format("{},prj_{},{},None,\"0,1.4,0.4\",{},0.1,0.25,{},{},1.5\n", KeyOf(i), i % 90,
                          i % 3 ? "DirectAtTarget" : "DirectAtPosition", i % 7 / 10.0, i % 9 / 8.0, i % 2);
    }
    return rows;
  }();
  return text;
}

void Read(benchmark::State& state, const std::string& text, const char* file) {
  for (auto _ : state) {
    // New rules for each iteration, so a table is never cleared of earlier rows; creating and
    // destroying them is part of the time.
    Rules rules;
    RulesHelper::PopulateTable(rules, text, file);
    benchmark::DoNotOptimize(rules);
  }
  state.SetItemsProcessed(state.iterations() * kRows);
}
void ReadJsonTable(benchmark::State& state) { Read(state, AttacksAsJson(), "AttackConfigs.json"); }
BENCHMARK(ReadJsonTable)->Unit(benchmark::kMillisecond);
void ReadCsvTable(benchmark::State& state) { Read(state, AttacksAsCsv(), "AttackConfigs.csv"); }
BENCHMARK(ReadCsvTable)->Unit(benchmark::kMillisecond);

// Parses the whole text into a document and then copies the named members into a standard map.
// Unlike PopulateTable it looks for no unknown members, and a repeated key would go to the same
// entry without an error.
void ReadTableByRapidJson(benchmark::State& state) {
  for (auto _ : state) {
    rapidjson::Document document;
    document.Parse(AttacksAsJson().data(), AttacksAsJson().size());
    std::unordered_map<std::string, AttackConfig> attacks;
    for (const auto& [key, row] : document.GetObject()) {
      // The length is passed along, so the key is copied without searching for its end.
      AttackConfig& attack = attacks[std::string(key.GetString(), key.GetStringLength())];
      ReadMember(attack.id, row, "id");
      ReadMember(attack.ProjectileEntityConfig, row, "ProjectileEntityConfig");
      ReadMember(attack.Behavior, row, "Behavior");
      ReadMember(attack.Type, row, "Type");
      ReadMember(attack.SourceOffset, row, "SourceOffset");
      ReadMember(attack.PreFire, row, "PreFire");
      ReadMember(attack.PreBurst, row, "PreBurst");
      ReadMember(attack.PostBurst, row, "PostBurst");
      ReadMember(attack.PostFire, row, "PostFire");
      ReadMember(attack.IsMelee, row, "IsMelee");
      ReadMember(attack.RadiusAoE, row, "RadiusAoE");
    }
    benchmark::DoNotOptimize(attacks);
  }
  state.SetItemsProcessed(state.iterations() * kRows);
}
BENCHMARK(ReadTableByRapidJson)->Unit(benchmark::kMillisecond);

}  // namespace
