/*
 * Looks up plain files on disk, taking the first search folder that has the name.
 */
#include "client/assets/vfs/FileDriver.h"

#include <filesystem>

#include "client/assets/vfs/Manager.h"

namespace Hux::FileSystem {

namespace fs = std::filesystem;

bool FileDriver::Exists(const std::string& filename, std::string& url, FindOptions /*options*/) {
  const fs::path path = Manager::StripScheme(filename);
  const auto isAt = [&](const fs::path& candidate) {
    // With an error code, a path that can't be examined counts as absent instead of throwing.
    std::error_code error;
    url = fs::is_regular_file(candidate, error) ? "file://" + candidate.string() : "";
    return !url.empty();
  };
  if (path.is_absolute()) return isAt(path);
  // Needed if there are no search paths, as `isAt` then never runs and would leave the caller's
  // old URL.
  url.clear();
  return std::ranges::any_of(_paths, [&](const fs::path& folder) { return isAt(folder / path); });
}

void FileDriver::AddSearchPath(const std::string& path, SearchOrder order) {
  _paths.insert(order == SearchOrder::First ? _paths.begin() : _paths.end(), path);
}

}  // namespace Hux::FileSystem
