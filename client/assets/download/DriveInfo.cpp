#include "client/assets/download/DriveInfo.h"

#include <filesystem>

namespace Hux {
namespace {
std::optional<std::int64_t> pretended;
}

std::int64_t DriveInfo::GetAvailableSpaceInBytes(const std::string& path) {
  if (pretended) return *pretended;
  std::filesystem::path folder = path;
  if (!folder.is_absolute()) return 0;
  std::error_code fault;
  while (!std::filesystem::exists(folder, fault) && folder.has_relative_path()) folder = folder.parent_path();
  const std::filesystem::space_info space = std::filesystem::space(folder, fault);
  return fault ? 0 : static_cast<std::int64_t>(space.available);
}

void DriveInfo::SetSpaceForTest(std::optional<std::int64_t> space) { pretended = space; }

}  // namespace Hux
