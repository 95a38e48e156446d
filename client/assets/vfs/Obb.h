#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "client/assets/vfs/Manager.h"
#include "client/core/runtime/Coroutines.h"

namespace Hux::FileSystem {

// The expansion file: an archive with more content that the app store delivers next to the package. Main thread.
class Obb {
 public:
  static constexpr std::string_view Environment_MEDIA_MOUNTED = "mounted";

  // Mounts the file so that it takes precedence over the package. Downloads it first if it is missing.
  // `extractSizeInBytes` is the additional space that unpacked files will need. Calls back exactly once.
  static Coroutines::RoutineHandle Mount(std::int64_t sizeInBytes, std::int64_t extractSizeInBytes,
                                         Action<Error> callback);

  static std::optional<std::string> GetExpansionFilePath();  // the folder; empty without external storage
  // Returns the path of the main expansion file in a folder; empty if there is no folder or no such file.
  static std::optional<std::string> GetMainOBBPath(const std::optional<std::string>& directory);
  // Like GetMainOBBPath, but for the patch file, which updates the main one.
  static std::optional<std::string> GetPatchOBBPath(const std::optional<std::string>& directory);
  static void FetchOBB();
};

}  // namespace Hux::FileSystem
