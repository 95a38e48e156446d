#pragma once

#include <string>
#include <string_view>
#include <vector>

class NUEStore;

// The actions of tutorial steps. A step's row names an action by its keyword and gives it a value, whose parts are
// separated by bars: "MoveToBuilding" with "FirePit", or "OpenUI" with "Store|Items".
struct StepActions {
  // Ignores unknown keywords. If the action can't read its value, that is logged, and the tutorial continues.
  static void Do(NUEStore& store, std::string_view keyword, const std::string& value);

  struct Keyword {
    std::string_view name;
    int minParts = 0;  // minimum number of parts in its value
    int maxParts = 0;  // maximum number of parts
  };
  static std::vector<Keyword> Keywords();  // sorted by name
  static std::vector<Keyword> Screens();   // returns the screens for "OpenUI", with the number of parts after each name
};
