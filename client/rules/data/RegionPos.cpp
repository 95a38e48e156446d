/*
 * Converts grid positions from and to text; what ToString() writes, the constructor reads back.
 */
#include "client/rules/data/RegionPos.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/core/Text.h"

RegionPos::RegionPos(std::string_view text) {
  constexpr std::string_view kSeparators = "|,/";
  const auto first = text.find_first_of(kSeparators);
  if (first == std::string_view::npos) return;
  const std::string_view rest = text.substr(first + 1);
  const auto x = engine::TextToInteger(text.substr(0, first));
  // Stops at a second separator, if there is one, so "3,4,5" gives (3, 4) and the rest is ignored.
  const auto y = engine::TextToInteger(rest.substr(0, rest.find_first_of(kSeparators)));
  if (!x || !y) throw std::invalid_argument(fmt::format("\"{}\" is not a position in a base", text));
  px = *x;
  py = *y;
}

std::string RegionPos::ToString() const { return fmt::format("{},{}", px, py); }
