#pragma once

#include <gtest/gtest.h>

#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/rules/data/BalanceData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/RulesHelper.h"
#include "client/rules/data/WorldRules.h"

// Game data for a test, from files like those in content/rules/, which are read as in the game. While a DataForTest
// exists, its thread uses only these data.
//
//   const DataForTest data{{"Items.json", R"({"wood": {"id": "wood", "type": 1}})"},
//                          {"global_values.json", "{}"}};
//
// Errors and unknown names in the files fail the test.
class DataForTest {
 public:
  DataForTest(std::initializer_list<std::pair<std::string_view, std::string_view>> files)
      : data_(Read(files)), use_(*data_) {}

 private:
  using Files = std::initializer_list<std::pair<std::string_view, std::string_view>>;

  static std::unique_ptr<const GameData> Read(Files files) {
    const auto rules = std::make_shared<Rules>();
    const auto worldRules = std::make_shared<WorldRules>();
    const auto balanceData = std::make_shared<BalanceData>();
    for (const auto& [name, text] : files) {
      const int matchCount =
          FillRoot(*rules, text, name) + FillRoot(*worldRules, text, name) + FillRoot(*balanceData, text, name);
      EXPECT_EQ(matchCount, 1) << "exactly one of Rules, WorldRules and BalanceData must have a field for " << name;
    }
    return std::make_unique<const GameData>(rules, worldRules, balanceData);
  }

  // Reads the file into the member of `root` with the same name. Returns false if there is none.
  template <class Root>
  static bool FillRoot(Root& root, std::string_view text, std::string_view name) {
    RulesHelper::Findings findings;
    RulesHelper::PopulateTable(root, text, name, &findings);
    if (findings.unknown == std::vector{std::string(name)}) return false;
    for (const std::string& member : findings.unknown) ADD_FAILURE() << "there is no field for " << member;
    for (const std::string& error : findings.errors) ADD_FAILURE() << error;
    return true;
  }

  const std::unique_ptr<const GameData> data_;
  const GameData::Use use_;
};
