#include "engine/platform/Directories.h"

#include <cstdlib>
#include <filesystem>

#include "engine/core/Log.h"

namespace engine::directories {
namespace {

namespace fs = std::filesystem;

struct Package {
  std::string all, raw;
};

Package PackageAt(const std::string& path) { return {path, "jar:file://" + path + "!/assets"}; }

Package& ThePackage() {
  std::error_code error;
  static Package package = PackageAt(fs::read_symlink("/proc/self/exe", error).parent_path() / "base.apk");
  return package;
}

struct Writable {
  std::string persistent, temporaryCache;
};

Writable WritableIn(const fs::path& persistent, const fs::path& temporaryCache) {
  for (const fs::path& folder : {persistent, temporaryCache}) {
    std::error_code error;
    fs::create_directories(folder, error);
    if (error) log::Error("nothing can be kept in {}: {}", folder.string(), error.message());
  }
  return {persistent, temporaryCache};
}

fs::path UserFolder(const char* variable, const char* belowHome) {
  if (const char* set = std::getenv(variable); set && *set == '/') return set;
  const char* home = std::getenv("HOME");
  return (home && *home ? fs::path(home) : fs::temp_directory_path()) / belowHome;
}

fs::path otherRoot;  // instead of the user's folders

Writable& TheWritable() {
  static Writable writable = otherRoot.empty() ? WritableIn(UserFolder("XDG_DATA_HOME", ".local/share") / "hux-client",
                                                            UserFolder("XDG_CACHE_HOME", ".cache") / "hux-client")
                                               : WritableIn(otherRoot / "data", otherRoot / "cache");
  return writable;
}

}  // namespace

const std::string& PackageData() { return ThePackage().all; }
const std::string& RawFiles() { return ThePackage().raw; }
const std::string& Persistent() { return TheWritable().persistent; }
const std::string& TemporaryCache() { return TheWritable().temporaryCache; }

void SetPackageData(const std::string& folder) { ThePackage() = PackageAt(folder); }

void SetWritable(const std::string& root) {
  otherRoot = root;
  TheWritable() = WritableIn(otherRoot / "data", otherRoot / "cache");
}

}  // namespace engine::directories
