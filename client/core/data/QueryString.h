#pragma once

#include <string>
#include <string_view>

#include "engine/core/Json.h"

namespace Hux {

// Converts the query of a URL to a table of texts and back. Values that are lists, tables or null throw
// std::invalid_argument; use Dot::Flatten first.
struct QueryString {
  // Takes a whole URL too. Pieces without a = get an empty value, pieces with several are left out.
  static engine::Json Parse(std::string_view query);

  // Must not change, as signatures depend on it: special characters become % and the number of their UTF-16 unit, such
  // as é as %E9 and 中 as %4E2D.
  static std::string Escape(std::string_view text);
  static std::string Stringify(const engine::Json& data);
  static std::string StringifySorted(const engine::Json& data);  // by name, as a dictionary sorts
};

}  // namespace Hux
