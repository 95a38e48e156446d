#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Hux::Sequence {

// Evaluates an expression of 0, 1, &&, ||, ! and parentheses. TRUE, FALSE, AND and OR also work, in any letter case. &&
// binds tighter than ||. A double negation is valid only as !!0. Anything else throws std::invalid_argument.
class BooleanEvaluator {
 public:
  static bool Evaluate(std::string_view expression);
  // Returns pairs of a simple expression and its value, such as "1&&0" and "0".
  static std::vector<std::pair<std::string, std::string>> GetRules() {
    return {{"(0)", "0"},  {"(1)", "1"},  {"0&&0", "0"}, {"0&&1", "0"}, {"1&&0", "0"},
            {"1&&1", "1"}, {"0||0", "0"}, {"0||1", "1"}, {"1||0", "1"}, {"1||1", "1"}};
  }
};

}  // namespace Hux::Sequence
