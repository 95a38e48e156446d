/*
 * Decides where the program reads its package and where it saves data, and checks that saving is
 * possible. The paths are worked out on first use and then kept; SetPackageData and SetWritable
 * replace them in place, so references returned earlier show the new paths. RequireWritable
 * reports problems with a folder as an exception, and SendErrorsTo redirects the error output to a
 * file.
 */
#include "engine/platform/Directories.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <system_error>

namespace engine::directories {
namespace {

namespace fs = std::filesystem;

struct Package {
  std::string all, raw;
};

Package PackageAt(const std::string& path) { return {path, "jar:file://" + path + "!/assets"}; }

Package& CurrentPackage() {
  std::error_code error;
  // If the link cannot be read, the path is empty and this becomes "base.apk" in the working
  // directory.
  static Package package = PackageAt(fs::read_symlink("/proc/self/exe", error).parent_path() / "base.apk");
  return package;
}

struct Writable {
  std::string persistent, temporaryCache;
};

Writable WritableIn(const fs::path& persistent, const fs::path& temporaryCache) {
  for (const fs::path& folder : {persistent, temporaryCache}) {
    std::error_code ignored;  // programs call RequireWritable, which reports errors
    fs::create_directories(folder, ignored);
  }
  return {persistent, temporaryCache};
}

fs::path UserFolder(const char* variable, const char* belowHome) {
  // Relative or empty values are ignored. With HOME=/home/me and no variable, the result is
  // /home/me/.local/share for the data; without HOME, it is below the temporary folder.
  if (const char* set = std::getenv(variable); set && *set == '/') return set;
  const char* home = std::getenv("HOME");
  return (home && *home ? fs::path(home) : fs::temp_directory_path()) / belowHome;
}

fs::path otherRoot;  // replaces the user's folders if it is set

Writable& CurrentWritable() {
  static Writable writable = otherRoot.empty() ? WritableIn(UserFolder("XDG_DATA_HOME", ".local/share") / "hux-client",
                                                            UserFolder("XDG_CACHE_HOME", ".cache") / "hux-client")
                                               : WritableIn(otherRoot / "data", otherRoot / "cache");
  return writable;
}

}  // namespace

const std::string& PackageData() { return CurrentPackage().all; }
const std::string& RawFiles() { return CurrentPackage().raw; }
const std::string& Persistent() { return CurrentWritable().persistent; }
const std::string& TemporaryCache() { return CurrentWritable().temporaryCache; }

// Each check runs only if the earlier ones passed, so the message names the first problem. A
// missing folder is created, and an existing one is no error.
void RequireWritable(const std::string& folder, std::string_view otherFolderSwitch) {
  // 32 MiB, in bytes.
  constexpr std::uintmax_t kMinSpace = 32 << 20;
  std::error_code error;
  fs::create_directories(folder, error);
  // Creating files in a folder takes the right to enter it as well as to write to it.
  if (!error && access(folder.c_str(), W_OK | X_OK) != 0) error = {errno, std::generic_category()};
  const fs::space_info disk = error ? fs::space_info{} : fs::space(folder, error);
  if (!error && disk.available < kMinSpace) error = std::make_error_code(std::errc::no_space_on_device);
  if (!error) return;
  throw std::runtime_error(fmt::format("Cannot save anything in {}: {}. Fix that, or choose another folder with {}.",
                                       folder, error.message(), otherFolderSwitch));
}

void SendErrorsTo(const std::string& file) {
  std::error_code ignored;
  const fs::path path(file);
  // Keeps the previous run's errors: "log.txt" becomes "before-log.txt", replacing an older one.
  // On the first run there is nothing to rename.
  fs::rename(path, path.parent_path() / ("before-" + path.filename().string()), ignored);
  const int fileDescriptor = open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_APPEND | O_CLOEXEC, 0644);
  // Errors then keep going where they went before.
  if (fileDescriptor < 0) return;
  // Standard error now refers to the file and keeps it open, so the first descriptor can be
  // closed.
  dup2(fileDescriptor, STDERR_FILENO);
  close(fileDescriptor);
}

void SetPackageData(const std::string& folder) { CurrentPackage() = PackageAt(folder); }

void SetWritable(const std::string& root) {
  // Set before CurrentWritable is called: if that is its first call, it would otherwise create the
  // user's folders.
  otherRoot = std::filesystem::absolute(root);  // checks of free space need an absolute path
  CurrentWritable() = WritableIn(otherRoot / "data", otherRoot / "cache");
}

}  // namespace engine::directories
