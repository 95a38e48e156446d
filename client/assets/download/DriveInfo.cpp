/*
 * Finds the free space for a path that may not exist yet by climbing to its nearest existing
 * folder, unless a test has set a value.
 */
#include "client/assets/download/DriveInfo.h"

#include <filesystem>

namespace Hux {
namespace {
std::optional<std::int64_t> spaceForTest;
}

std::int64_t DriveInfo::GetAvailableSpaceInBytes(const std::string& path) {
  if (spaceForTest) return *spaceForTest;
  std::filesystem::path folder = path;
  if (!folder.is_absolute()) return 0;
  // Errors end up here instead of being thrown. The climb stops at the root, which has no relative
  // part.
  std::error_code error;
  while (!std::filesystem::exists(folder, error) && folder.has_relative_path()) folder = folder.parent_path();
  const std::filesystem::space_info space = std::filesystem::space(folder, error);
  return error ? 0 : static_cast<std::int64_t>(space.available);
}

void DriveInfo::SetSpaceForTest(std::optional<std::int64_t> space) { spaceForTest = space; }

}  // namespace Hux
