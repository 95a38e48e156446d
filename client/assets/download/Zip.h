#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "client/core/runtime/Coroutines.h"
#include "engine/assets/ZipArchive.h"

namespace Hux {

// Files in the application package, which may also be a folder: "jar:file:///data/base.apk!/assets/ui.bundle". Packed
// files are extracted once. A file "NAME.hash" next to the copy stores the entry's checksum; if the package has a
// different one, the file is extracted again. Main thread.
class Zip {
 public:
  static constexpr std::string_view kJarPrefix = "jar:", kFilePrefix = "file://";
  // Receives an error message, empty on success, and the copy's "file://" URL.
  using OnExtracted = Action<std::string, std::string>;

  // Extracts the file over several frames.
  static Coroutines::RoutineHandle Extract(const std::string& url, const OnExtracted& callback);
  // Extracts the file immediately. Returns false and an empty URL if there is no such entry; throws if it can't be
  // copied.
  static bool ExtractSync(const std::string& url, std::string& cacheUrl);
  // Returns 0 or more, and the package's path, if the file can be read without extracting it; otherwise -1.
  static std::int64_t GeUncompressedFileOffset(const std::string& url, std::string& archivePath);

  struct ZipInfo {
    std::shared_ptr<const engine::ZipArchive> file;  // null if the package is a folder
    const engine::ZipArchive::Entry* entry = nullptr;
    std::string entryname;
    std::string filename;  // path of the package
    bool IsPlainFile() const { return !file; }
    std::string PlainFileUrl() const { return "file://" + filename + "/" + entryname; }
  };
  static std::unique_ptr<ZipInfo> _GetInfo(const std::string& url);  // null if there is no such file
  static std::string GetOutFilename(const ZipInfo& info);            // the copy's path
};

}  // namespace Hux
