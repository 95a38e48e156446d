#pragma once

#include <string>
#include <string_view>
#include <vector>

class NUEStore;

// What steps of the tutorial do to the game. A step's row names an action by its keyword, and gives it a value, whose
// parts lie between bars: "MoveToBuilding" with "FirePit", or "OpenUI" with "Store|Items".
struct StepActions {
  // An unknown keyword does nothing. A value that the action cannot read is told in the log, and the tutorial goes on.
  static void Do(NUEStore& store, std::string_view keyword, const std::string& value);

  struct Keyword {
    std::string_view name;
    int fewest = 0, most = 0;  // how many parts its value has
  };
  static std::vector<Keyword> Keywords();  // in the order of their names
  static std::vector<Keyword> Screens();   // that "OpenUI" knows, with what follows their names
};
