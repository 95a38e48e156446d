#include "client/sequences/BooleanEvaluator.h"

#include <stdexcept>
#include <string>
#include <utility>

#include "engine/core/Text.h"

namespace Hux::Sequence {
namespace {

// Returns the expression without spaces, and with digits and operators in place of words.
std::string Normal(std::string_view expression) {
  std::string text = engine::ToUpper(expression);
  for (const auto& [word, sign] : {std::pair{"FALSE", "0"}, {"TRUE", "1"}, {"AND", "&&"}, {"OR", "||"}, {" ", ""}}) {
    engine::ReplaceAll(text, word, sign);
  }
  return text;
}

// A recursive descent parser. Each function removes what it reads from `rest`, and always reads both operands, as both
// have to be well formed.
struct ExpressionReader {
  std::string_view rest;
  bool isWrong = false;

  bool Take(std::string_view sign) {
    if (!rest.starts_with(sign)) return false;
    rest.remove_prefix(sign.size());
    return true;
  }
  bool Any() {
    bool holds = All();
    while (Take("||")) holds = All() || holds;
    return holds;
  }
  bool All() {
    bool holds = One();
    while (Take("&&")) holds = One() && holds;
    return holds;
  }
  bool One() {
    if (Take("!")) {
      isWrong |= rest.starts_with("!") && !rest.starts_with("!0");
      return !One();
    }
    if (Take("(")) {
      const bool holds = Any();
      isWrong |= !Take(")");
      return holds;
    }
    if (Take("1")) return true;
    isWrong |= !Take("0");
    return false;
  }
};

}  // namespace

bool BooleanEvaluator::Evaluate(std::string_view expression) {
  const std::string text = Normal(expression);
  ExpressionReader reader{text};
  const bool holds = reader.Any();
  if (reader.isWrong || !reader.rest.empty()) {
    throw std::invalid_argument("Couldn't evaluate expression: " + std::string(expression));
  }
  return holds;
}

}  // namespace Hux::Sequence
