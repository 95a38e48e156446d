#include "engine/platform/TemporaryFolder.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <system_error>

namespace engine {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view kPrefix = "hux-client.";

// Locks the folder. Returns the lock's file descriptor, or -1 on failure. The system releases the lock when the process
// ends, even after a crash.
int Lock(const std::string& folder, int mode) {
  const int file = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC);
  if (file < 0) return -1;
  struct stat locked {
  }, named{};
  const bool isHeld = flock(file, mode) == 0 && fstat(file, &locked) == 0 && stat(folder.c_str(), &named) == 0 &&
                      locked.st_ino == named.st_ino;  // nobody deleted it before it was locked
  if (isHeld) return file;
  close(file);
  return -1;
}

void ClearAbandoned() {
  std::error_code error;
  for (fs::directory_iterator entry(fs::temp_directory_path(error), error), end; !error && entry != end;
       entry.increment(error)) {
    const std::string folder = entry->path();
    if (!entry->path().filename().string().starts_with(kPrefix)) continue;
    const int lock = Lock(folder, LOCK_EX | LOCK_NB);
    if (lock < 0) continue;
    std::error_code ignored;
    fs::remove_all(folder, ignored);
    close(lock);
  }
}

}  // namespace

TemporaryFolder::TemporaryFolder() {
  ClearAbandoned();
  do {
    path_ = fs::temp_directory_path() / (std::string(kPrefix) + "XXXXXX");
    if (!mkdtemp(path_.data())) throw std::system_error(errno, std::generic_category(), path_);
    lock_ = Lock(path_, LOCK_EX);
  } while (lock_ < 0 && !fs::exists(path_));  // another program deleted it as abandoned before it was locked
}

TemporaryFolder::~TemporaryFolder() {
  std::error_code ignored;
  fs::remove_all(path_, ignored);
  if (lock_ >= 0) close(lock_);
}

}  // namespace engine
