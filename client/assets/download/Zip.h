#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/core/runtime/Coroutines.h"
#include "engine/assets/ZipArchive.h"

namespace Hux {

// Files of the application package: "jar:file:///data/base.apk!/assets/ui.bundle". The package may also be a folder.
// What lies packed in an archive is copied out once; beside the copy a file "NAME.hash" holds the entry's checksum, and
// another one in the package makes the next request copy again. Main thread.
class Zip {
 public:
  static constexpr std::string_view kJarPrefix = "jar:", kFilePrefix = "file://";
  using Extracted = Action<std::string, std::string>;  // what went wrong, or nothing and the copy's "file://" address

  // Over as many frames as it takes.
  static Coroutines::RoutineHandle Extract(const std::string& url, const Extracted& callback);
  // At once. False, and no address, when there is no such entry; throws when it cannot be copied.
  static bool ExtractSync(const std::string& url, std::string& cacheUrl);
  // Whether the file can be read where it lies: 0 or more then, and the package's path; otherwise -1.
  static std::int64_t GeUncompressedFileOffset(const std::string& url, std::string& archivePath);

  struct ZipInfo {
    std::shared_ptr<const engine::ZipArchive> file;  // null when the package is a folder
    const engine::ZipArchive::Entry* entry = nullptr;
    std::string entryname, filename;  // of the entry, and of the package
    bool IsPlainFile() const { return !file; }
    std::string PlainFileUrl() const { return "file://" + filename + "/" + entryname; }
  };
  static std::unique_ptr<ZipInfo> _GetInfo(const std::string& url);  // null when it leads to nothing
  static std::string GetOutFilename(const ZipInfo& info);            // the copy's path
};

}  // namespace Hux
