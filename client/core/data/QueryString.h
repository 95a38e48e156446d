#pragma once

#include <string>
#include <string_view>

#include "engine/core/Json.h"

namespace Hux {

// Converts the query of a URL to a table of strings and back. Throws std::invalid_argument for values that are lists,
// tables or null; use Dot::Flatten first.
struct QueryString {
  // Also accepts a whole URL. A parameter without = gets an empty value; one with several = is left out.
  static engine::Json Parse(std::string_view query);

  // Replaces special characters with % and the hexadecimal code of their UTF-16 unit: é becomes %E9, 中 becomes %4E2D.
  // This must not change, because signatures depend on it.
  static std::string Escape(std::string_view text);
  static std::string Stringify(const engine::Json& data);
  static std::string StringifySorted(const engine::Json& data);  // sorts the parameters by name
};

}  // namespace Hux
