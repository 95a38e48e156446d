#pragma once

#include <string>
#include <string_view>

namespace Hux::IO {

struct Path {
  static constexpr std::string_view kPathCombineTrimChars = "/";  // removed from the start of the second path
  // Appends the second path to the first one, even if it starts with a slash.
  static std::string Combine(std::string_view path1, std::string_view path2);
};

}  // namespace Hux::IO
