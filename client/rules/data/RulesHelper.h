#pragma once

#include <string_view>

#include "engine/core/Class.h"

// Reads the game's data files, each of which fills the field of a root (Rules.h, WorldRules.h, BalanceData.h) that
// bears its name: Items.json fills WorldRules::Items. A table of rows by their keys is a ".json" or a ".csv", whose
// first column are the keys; all else is JSON.
class RulesHelper {
 public:
  using Findings = engine::RecordReader::Findings;

  // Throws at the first thing that does not fit; the rows before it stay. Files and members that nothing knows are
  // passed over. With `findings` it throws nothing: they hear of it all.
  template <class Root>
  static void PopulateTable(Root& rulesCollection, std::string_view fileContents, std::string_view filename,
                            Findings* findings = nullptr) {
    PopulateTable(engine::RecordClass<Root>(), &rulesCollection, fileContents, filename, findings);
  }

 private:
  static void PopulateTable(const engine::Class& root, void* rulesCollection, std::string_view fileContents,
                            std::string_view filename, Findings* findings);
};
