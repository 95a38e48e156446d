#pragma once

#include <string_view>

namespace Hux::Sequence {

// Evaluates an expression of 0, 1, &&, ||, ! and parentheses. TRUE, FALSE, AND and OR also work, in any letter case. &&
// binds tighter than ||. The only double negation is !!0. Anything else throws std::invalid_argument.
class BooleanEvaluator {
 public:
  static bool Evaluate(std::string_view expression);
};

}  // namespace Hux::Sequence
