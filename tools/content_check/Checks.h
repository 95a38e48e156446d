#pragma once

#include <fmt/format.h>

#include <cstdio>
#include <exception>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <utility>

#include "client/rules/data/GameData.h"
#include "engine/assets/FileSet.h"
#include "engine/core/Json.h"

// Prints the results of checks: a line for each error, with its file, row and member, and notes about what can wait.
class Report {
 public:
  template <class... Args>
  void Error(fmt::format_string<Args...> text, Args&&... args) {
    ++errorCount_;
    std::puts(fmt::format(text, std::forward<Args>(args)...).c_str());
  }
  template <class... Args>
  void Note(fmt::format_string<Args...> text, Args&&... args) const {
    std::puts(("note: " + fmt::format(text, std::forward<Args>(args)...)).c_str());
  }
  // Reports an exception from `step` as an error at `location`.
  template <class Step>
  void Try(std::string_view location, Step step) {
    try {
      step();
    } catch (const std::exception& error) {
      Error("{}: {}", location, error.what());
    }
  }
  int ErrorCount() const { return errorCount_; }

 private:
  int errorCount_ = 0;
};

// All sets of the rules, as the game reads them.
struct Sets {
  std::shared_ptr<const GameData> game;         // null if the rules are contradictory or lack client_config.json
  engine::Json tables = engine::Json::Table();  // the same rules as JSON, by the names of their tables or files
};
Sets ReadSets(const engine::FileSet& content, Report& report);

// Checks that the rows, goods and texts to which rows refer exist.
void CheckReferences(const Sets& sets, Report& report);
// Checks that players can use the goods that they get.
void CheckRewards(const Sets& sets, const engine::FileSet& content, Report& report);
// Checks values that the game calculates with: levels, requirements, strength.
void CheckRules(const RulesFacade& rules, Report& report);
// Checks that quests ask for things that exist.
void CheckQuests(const RulesFacade& rules, Report& report);
// Checks that each module of the tutorial can start and reaches its end, and that the actions of its steps exist.
void CheckTutorial(const RulesFacade& rules, Report& report);
// Checks that rows have the names and explanations that players see.
void CheckTexts(const RulesFacade& rules, Report& report);
// Checks that translations are complete, and have the same placeholders as the English text.
void CheckLanguages(const engine::FileSet& content, Report& report);
// Returns the names of all sprites, both alone and with their atlas, such as "UI/ui_panel".
std::set<std::string, std::less<>> DrawnSprites(const engine::FileSet& content);
// Checks that templates of screens only use the common colors, styles and sprites.
void CheckStyle(const engine::FileSet& content, Report& report);
void CheckPictures(const Sets& sets, const engine::FileSet& content, Report& report);
void CheckModels(const Sets& sets, const engine::FileSet& content, Report& report);
void CheckSounds(const Sets& sets, Report& report);
// Checks the number of triangles and the colors of meshes.
void CheckMeshes(const engine::FileSet& content, Report& report);
// Checks that the nodes of sequences fit together.
void CheckSequences(const engine::FileSet& content, Report& report);
// Checks that players can get the shards that troops and commanders cost.
void CheckShards(const RulesFacade& rules, const engine::FileSet& content, Report& report);
// Checks what a new player starts with.
void CheckTown(const RulesFacade& rules, const engine::FileSet& content, const std::string& file, Report& report);
// Checks the island where new players start, and everything on it.
void CheckIsland(const RulesFacade& rules, const engine::FileSet& content, Report& report);
// Checks the continent and everything on it. If `picture` is not empty, saves a map of the continent to that file.
void CheckContinent(const RulesFacade& rules, const engine::FileSet& content, const std::string& picture,
                    Report& report);
