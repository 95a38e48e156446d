#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "client/assets/vfs/Manager.h"
#include "client/core/runtime/Coroutines.h"

namespace Hux::FileSystem {

// The expansion file: an archive of more content that a device's shop delivers beside the package. Main thread.
class Obb {
 public:
  static constexpr std::string_view Environment_MEDIA_MOUNTED = "mounted";

  // Mounts it in front of the package, and has it downloaded before that when it is missing. Beside the file's own size
  // there must be room for what will be unpacked. The callback comes once.
  static Coroutines::RoutineHandle Mount(std::int64_t sizeInBytes, std::int64_t extractSizeInBytes,
                                         Action<Error> callback);

  // Each is empty when there is none.
  static std::optional<std::string> GetExpansionFilePath();  // the folder
  static std::optional<std::string> GetMainOBBPath(const std::optional<std::string>& directory);
  static std::optional<std::string> GetPatchOBBPath(const std::optional<std::string>& directory);
  static void FetchOBB();
};

}  // namespace Hux::FileSystem
