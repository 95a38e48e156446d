#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace Hux {

struct DriveInfo {
  // What the game may still write on the drive that the path lies on, whether or not anything is there yet. 0 when
  // there is no such drive.
  static std::int64_t GetAvailableSpaceInBytes(const std::string& path);

  static void Pretend(std::optional<std::int64_t> space);  // for tests: this, whatever the path
};

}  // namespace Hux
