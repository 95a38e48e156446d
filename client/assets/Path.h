#pragma once

#include <string>
#include <string_view>

namespace Hux::IO {

struct Path {
  static constexpr std::string_view kPathCombineTrimChars = "/";  // what a folder, or a volume, ends with
  // The second path below the first one, also where it begins with a slash.
  static std::string Combine(std::string_view path1, std::string_view path2);
};

}  // namespace Hux::IO
