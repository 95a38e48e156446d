#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace Hux {

struct DriveInfo {
  // Returns the space that the game can still use on the drive of `path`, in bytes. The path need not exist. 0 if there
  // is no such drive.
  static std::int64_t GetAvailableSpaceInBytes(const std::string& path);

  static void SetSpaceForTest(std::optional<std::int64_t> space);  // reports this value for every path
};

}  // namespace Hux
