#include "client/sequences/BooleanEvaluator.h"

#include <stdexcept>
#include <string>
#include <utility>

#include "engine/core/Text.h"

namespace Hux::Sequence {
namespace {

// Returns the expression without spaces, and with digits and operators in place of words.
std::string Normalize(std::string_view expression) {
  std::string text = engine::ToUpper(expression);
  for (const auto& [word, token] : {std::pair{"FALSE", "0"}, {"TRUE", "1"}, {"AND", "&&"}, {"OR", "||"}, {" ", ""}}) {
    engine::ReplaceAll(text, word, token);
  }
  return text;
}

// A recursive descent parser. Each function removes what it reads from `rest`, and always reads both operands, because
// both have to be well formed.
struct ExpressionParser {
  std::string_view rest;
  bool hasError = false;

  bool Consume(std::string_view token) {
    if (!rest.starts_with(token)) return false;
    rest.remove_prefix(token.size());
    return true;
  }
  bool ParseOr() {
    bool value = ParseAnd();
    while (Consume("||")) value = ParseAnd() || value;
    return value;
  }
  bool ParseAnd() {
    bool value = ParseOperand();
    while (Consume("&&")) value = ParseOperand() && value;
    return value;
  }
  bool ParseOperand() {
    if (Consume("!")) {
      hasError |= rest.starts_with("!") && !rest.starts_with("!0");
      return !ParseOperand();
    }
    if (Consume("(")) {
      const bool value = ParseOr();
      hasError |= !Consume(")");
      return value;
    }
    if (Consume("1")) return true;
    hasError |= !Consume("0");
    return false;
  }
};

}  // namespace

bool BooleanEvaluator::Evaluate(std::string_view expression) {
  const std::string text = Normalize(expression);
  ExpressionParser parser{text};
  const bool value = parser.ParseOr();
  if (parser.hasError || !parser.rest.empty()) {
    throw std::invalid_argument("Couldn't evaluate expression: " + std::string(expression));
  }
  return value;
}

}  // namespace Hux::Sequence
