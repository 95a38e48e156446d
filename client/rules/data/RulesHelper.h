#pragma once

#include <string_view>

#include "engine/core/Class.h"

// Reads the game's data files. Each one fills the field of the same name in a root (Rules.h, WorldRules.h,
// BalanceData.h): Items.json fills WorldRules::Items. Tables of rows are ".json" files, or ".csv" files with the keys
// in the first column; everything else is JSON.
class RulesHelper {
 public:
  using Findings = engine::RecordReader::Findings;

  // Throws at the first error; the rows before it stay. Unknown files and members are ignored. With `findings`, it
  // never throws, but reports all errors and unknown names there.
  template <class Root>
  static void PopulateTable(Root& rulesCollection, std::string_view fileContents, std::string_view filename,
                            Findings* findings = nullptr) {
    PopulateTable(engine::RecordClass<Root>(), &rulesCollection, fileContents, filename, findings);
  }

 private:
  static void PopulateTable(const engine::Class& root, void* rulesCollection, std::string_view fileContents,
                            std::string_view filename, Findings* findings);
};
