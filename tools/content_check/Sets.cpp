/*
 * Reads the sets of rules into records and reports what does not fit. Each set goes through Join,
 * which gathers its files and compares their names with those of the sets before it; the contents
 * are then read into records and also kept as JSON under the names of their tables. ReadSets does
 * this for three sets and the battle files, and builds GameData last, since it needs all three
 * records.
 */
#include <set>

#include "client/rules/CombatConfigManager.h"
#include "client/rules/CommanderLayoutConfigManager.h"
#include "client/rules/data/RulesHelper.h"
#include "standins/backend/RulesSets.h"
#include "tools/content_check/Checks.h"

using engine::Json;

namespace {

// Reads the sets one after the other, and checks that no two have a file of the same name, because devices keep all
// files in one folder.
class Reader {
 public:
  Reader(const engine::FileSet& content, Report& report, Json tables)
      : content_(content), report_(report), tables_(std::move(tables)) {}

  template <class Root>
  std::shared_ptr<const Root> Read(const char* set) {
    auto root = std::make_shared<Root>();
    RulesHelper::Findings findings;
    for (const auto& [name, text] : Join(set)) RulesHelper::PopulateTable(*root, text, name, &findings);
    ReportFindings(findings);
    // Written back from the record, so this JSON holds what the record took in and not the raw
    // text of the files.
    const Json read = engine::WriteFields(engine::RecordClass<Root>(), root.get());
    for (const auto& [name, table] : read.Members()) tables_.Set(name, table);
    return root;
  }

  // Reads the files that only battles use.
  void ReadCombat() {
    for (const auto& [name, text] : Join("combat")) {
      const Json data = engine::ReadJson(text).value;
      // The key is the whole file name, such as combat/config.json, and paths into the tables must
      // begin with it.
      tables_.Set(name, data);
      if (name == "combat/config.json") CheckFields<config::CombatConfigManager::ConfigData>(name, data);
      if (name == "combat/commander_layouts.json") {
        CheckFields<Table<config::CommanderLayoutConfigManager::ConfigData>>(name, data);
      }
    }
  }

 private:
  void ReportFindings(const RulesHelper::Findings& findings) {
    for (const std::string& location : findings.unknown) report_.Error("{}: unknown field or table", location);
    for (const std::string& error : findings.errors) report_.Error("{}", error);
  }

  template <class Record>
  void CheckFields(const std::string& name, const Json& data) {
    // Filled only to collect the findings, and then dropped.
    Record record;
    RulesHelper::Findings findings;
    engine::RecordReader(name, &findings).Read(data, record);
    ReportFindings(findings);
  }

  std::map<std::string, std::string> Join(const char* set) {
    standins::RulesSet joined = standins::JoinSet(content_, set);
    for (const std::string& error : joined.errors) report_.Error("{}", error);
    for (const auto& [name, text] : joined.files) {
      // names_ lives as long as the reader, so the insertion fails for a name from any earlier
      // set.
      if (!names_.insert(name).second) report_.Error("{}: another set has a file with this name", name);
    }
    return std::move(joined.files);
  }

  const engine::FileSet& content_;
  Report& report_;
  Json tables_;
  std::set<std::string> names_;
};

}  // namespace

Sets ReadSets(const engine::FileSet& content, Report& report) {
  Sets sets;
  Reader reader(content, report, sets.tables);
  auto balance = reader.Read<BalanceData>("balancedata");
  auto rules = reader.Read<Rules>("rules");
  auto world = reader.Read<WorldRules>("world");
  reader.ReadCombat();
  if (!balance->client_config) {
    report.Error("client_config.json: the file is missing or empty");
    return sets;  // hardly any rule works without it
  }
  // Until this succeeds sets.game is not assigned, so it can still be unset when ReadSets returns.
  report.Try("the rules", [&] { sets.game = std::make_shared<GameData>(rules, world, balance); });
  return sets;
}
