#pragma once

#include <fmt/format.h>

#include <cstdio>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <utility>

#include "client/rules/data/GameData.h"
#include "engine/assets/FileSet.h"
#include "engine/core/Json.h"
#include "standins/backend/Continent.h"

// What a check finds: a line for each fault, with the file, the row and the member, and notes on what may wait.
class Report {
 public:
  template <class... Args>
  void Fault(fmt::format_string<Args...> text, Args&&... args) {
    ++faults_;
    std::puts(fmt::format(text, std::forward<Args>(args)...).c_str());
  }
  template <class... Args>
  void Note(fmt::format_string<Args...> text, Args&&... args) const {
    std::puts(("note: " + fmt::format(text, std::forward<Args>(args)...)).c_str());
  }
  // What `step` throws is a fault of `place`.
  template <class Step>
  void Try(std::string_view place, Step step) {
    try {
      step();
    } catch (const std::exception& fault) {
      Fault("{}: {}", place, fault.what());
    }
  }
  int Faults() const { return faults_; }

 private:
  int faults_ = 0;
};

// All sets of the rules, as the game reads them.
struct Sets {
  std::shared_ptr<const GameData> game;         // null where they contradict each other or lack the settings
  engine::Json tables = engine::Json::Table();  // the same as data, by the names of their files
};
Sets ReadSets(const engine::FileSet& content, Report& report);

// What rows say of other rows, of goods and of texts.
void CheckReferences(const Sets& sets, Report& report);
// What the game reckons with rows: levels, requirements, strength.
void CheckRules(const RulesFacade& rules, Report& report);
// Whether quests ask for what there is.
void CheckQuests(const RulesFacade& rules, Report& report);
// Whether each module of the tutorial leads to its end, and its steps do what can be done.
void CheckTutorial(const RulesFacade& rules, Report& report);
// The names and explanations that rows are shown with.
void CheckTexts(const RulesFacade& rules, Report& report);
// What translations lack, or fill otherwise than the English text.
void CheckLanguages(const engine::FileSet& content, Report& report);
// The names of all sprites, each also with its atlas before it: "UI/ui_panel".
std::set<std::string, std::less<>> DrawnSprites(const engine::FileSet& content);
// How templates of screens keep to the look of the others: colors, styles, sprites.
void CheckLook(const engine::FileSet& content, Report& report);
void CheckPictures(const Sets& sets, const engine::FileSet& content, Report& report);
void CheckModels(const Sets& sets, const engine::FileSet& content, Report& report);
void CheckSounds(const Sets& sets, Report& report);
// How many triangles meshes have, and how they are painted.
void CheckMeshes(const engine::FileSet& content, Report& report);
// Whether the nodes of sequences fit each other.
void CheckSequences(const engine::FileSet& content, Report& report);
// What a new player begins with.
void CheckTown(const RulesFacade& rules, const engine::FileSet& content, const std::string& file, Report& report);
// The continent, and what stands on it. With a file name, draws it there.
void CheckIsland(const RulesFacade& rules, const engine::FileSet& content, Report& report);  // of newcomers
void CheckContinent(const RulesFacade& rules, const engine::FileSet& content, const std::string& picture,
                    Report& report);
