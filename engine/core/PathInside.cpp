/*
 * Checks a name by its text alone, without looking at the disk, and joins it to the folder.
 */
#include "engine/core/PathInside.h"

#include <algorithm>
#include <string>

namespace engine {

std::optional<std::filesystem::path> PathInside(const std::filesystem::path& folder, std::string_view name) {
  std::string withSlashes(name);
  std::ranges::replace(withSlashes, '\\', '/');
  const bool isForeign =
      withSlashes.starts_with('/') || withSlashes.find('\0') != std::string::npos || withSlashes.find(':') == 1;
  // Normalizing moves any excess ".." to the front: "a/../b" becomes "b", but "a/../../b" becomes
  // "../b" and is refused.
  const std::filesystem::path path = std::filesystem::path(withSlashes).lexically_normal();
  if (isForeign || !path.has_filename() || path == "." || *path.begin() == "..") return {};
  return folder / path;
}

}  // namespace engine
