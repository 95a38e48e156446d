/*
 * Joins two paths after stripping leading slashes, since std::filesystem would let an absolute
 * second path replace the first.
 */
#include "client/assets/Path.h"

#include <algorithm>
#include <filesystem>

namespace Hux::IO {

std::string Path::Combine(std::string_view path1, std::string_view path2) {
  // For "//" the search returns npos, which min limits to 2.
  path2.remove_prefix(std::min(path2.find_first_not_of(kPathCombineTrimChars), path2.size()));
  if (path2.empty()) return std::string(path1);
  return std::filesystem::path(path1) / path2;
}

}  // namespace Hux::IO
