#include "engine/core/PathInside.h"

#include <algorithm>
#include <string>

namespace engine {

std::optional<std::filesystem::path> PathInside(const std::filesystem::path& folder, std::string_view name) {
  std::string plain(name);
  std::ranges::replace(plain, '\\', '/');
  const bool isForeign = plain.starts_with('/') || plain.find('\0') != std::string::npos || plain.find(':') == 1;
  const std::filesystem::path path = std::filesystem::path(plain).lexically_normal();
  if (isForeign || !path.has_filename() || path == "." || *path.begin() == "..") return {};
  return folder / path;
}

}  // namespace engine
