/*
 * Writes go to a temporary file beside the target, and Close renames it over the target. The set
 * of reserved names, guarded by the mutex, keeps writers within this process apart. A name stays
 * reserved until its AtomicFile is destroyed.
 */
#include "engine/core/AtomicFile.h"

#include <mutex>
#include <set>

namespace engine {
namespace {

std::mutex mutex;
std::set<std::filesystem::path> temporaryPaths;  // in use; two writers of the same file get different ones

std::filesystem::path ReserveTemporaryPath(const std::filesystem::path& path) {
  if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
  std::lock_guard lock(mutex);
  for (int number = 1;; ++number) {
    std::filesystem::path temporaryPath = path;
    // For "a.txt" this tries "a.txt.part", then "a.txt.2.part" and so on.
    temporaryPath += number == 1 ? ".part" : "." + std::to_string(number) + ".part";
    if (temporaryPaths.insert(temporaryPath).second) return temporaryPath;
  }
}

void ReleaseTemporaryPath(const std::filesystem::path& temporaryPath) {
  std::lock_guard lock(mutex);
  temporaryPaths.erase(temporaryPath);
}

FileStream CreateTemporaryFile(const std::filesystem::path& temporaryPath) {
  try {
    return FileStream::Create(temporaryPath);
  } catch (...) {
    // If creation fails, the destructor of AtomicFile does not run, so the name must be released
    // here.
    ReleaseTemporaryPath(temporaryPath);
    throw;
  }
}

}  // namespace

// The members are initialized in the order of their declaration, and each needs the one before it.
AtomicFile::AtomicFile(std::filesystem::path path)
    : path_(std::move(path)), temporaryPath_(ReserveTemporaryPath(path_)), file_(CreateTemporaryFile(temporaryPath_)) {}

AtomicFile::~AtomicFile() {
  std::error_code ignored;
  // Removed before the name is released; otherwise a new writer could take the name and lose its
  // file.
  if (!isCommitted_) std::filesystem::remove(temporaryPath_, ignored);
  ReleaseTemporaryPath(temporaryPath_);
}

void AtomicFile::Close() {
  if (isCommitted_) return;
  // Closed before the rename, so that an exception here leaves the old file in place.
  file_.Close();
  std::filesystem::rename(temporaryPath_, path_);
  isCommitted_ = true;
}

void WriteFile(const std::filesystem::path& path, BytesView bytes) {
  AtomicFile file(path);
  file.Write(bytes);
  file.Close();
}

}  // namespace engine
