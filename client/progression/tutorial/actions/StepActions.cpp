/*
 * Finds the action for a step's keyword and runs it with the step's value. The tables of all
 * groups are collected once, on first use, into a map that both the lookup and the list of
 * keywords read. Do splits the value into a StepCall, from which the action reads its parts. A
 * part that can't be read throws a RecordError, which leaves the action and ends at the guard in
 * Do.
 */
#include "client/progression/tutorial/actions/StepActions.h"

#include <algorithm>
#include <map>

#include "client/core/data/StringUtil.h"
#include "client/progression/tutorial/actions/StepTable.h"
#include "engine/core/Find.h"
#include "engine/core/RecordReader.h"
#include "engine/core/Text.h"

// ---- Parameters of an action

const std::string& StepCall::Text(std::size_t part) const {
  // Static, because the function returns a reference that must outlive the call.
  static const std::string none;
  return part < parts.size() ? parts[part] : none;
}

int StepCall::Integer(std::size_t part, std::optional<int> defaultValue) const {
  // An empty part counts as missing: with a default of 5, both "a" and "a|" give 5 for part 1.
  if (defaultValue && Text(part).empty()) return *defaultValue;
  const auto number = engine::TextToInteger(Text(part));
  if (!number) throw engine::RecordError("\"" + Text(part) + "\" is not a whole number");
  return *number;
}

float StepCall::Number(std::size_t part) const {
  const auto number = engine::TextToNumber(Text(part));
  if (!number) throw engine::RecordError("\"" + Text(part) + "\" is not a number");
  return static_cast<float>(*number);
}

// ---- The table

static const std::map<std::string_view, const StepAction*>& AllActions() {
  static const auto table = [] {
    std::map<std::string_view, const StepAction*> all;
    for (const StepTable actions : {FlowActions(), OrderActions(), ScreenActions(), GuidanceActions(), CameraActions(),
                                    MapActions(), StageActions(), CinematicActions(), BattleActions()}) {
      // `emplace` keeps the first action if a keyword occurs twice. The map refers to the tables'
      // own entries and keywords, so those must never go away.
      for (const StepAction& action : actions) all.emplace(action.keyword, &action);
    }
    return all;
  }();
  return table;
}

void StepActions::Do(NUEStore& store, std::string_view keyword, const std::string& value) {
  const StepAction* found = engine::FindByKey(AllActions(), keyword);
  if (!found) return;
  const StepAction& action = *found;
  engine::Guarded([&] { return "running the tutorial's action " + std::string(keyword) + " \"" + value + "\""; },
                  [&] {
                    const StepCall call{store, value, Hux::StringUtil::Split(value, '|')};
                    // Only the minimum is enforced; surplus parts still reach the action. The call
                    // refers to the caller's value, so an action must copy whatever it needs
                    // later.
                    if (static_cast<int>(call.parts.size()) < action.minParts)
                      throw engine::RecordError("The value has too few parts");
                    action.run(call);
                  });
}

static std::vector<StepActions::Keyword> Listed(StepTable table) {
  std::vector<StepActions::Keyword> keywords;
  for (const StepAction& action : table) keywords.push_back({action.keyword, action.minParts, action.maxParts});
  return keywords;
}

std::vector<StepActions::Keyword> StepActions::Keywords() {
  std::vector<Keyword> keywords;
  for (const auto& [keyword, action] : AllActions()) keywords.push_back({keyword, action->minParts, action->maxParts});
  return keywords;
}

std::vector<StepActions::Keyword> StepActions::Screens() { return Listed(OpenableScreens()); }
