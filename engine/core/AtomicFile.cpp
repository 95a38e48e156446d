#include "engine/core/AtomicFile.h"

#include <mutex>
#include <set>

namespace engine {
namespace {

std::mutex mutex;
std::set<std::filesystem::path> parts;  // temporary files in use; two writers of the same file get different ones

std::filesystem::path TakePart(const std::filesystem::path& path) {
  if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
  std::lock_guard lock(mutex);
  for (int number = 1;; ++number) {
    std::filesystem::path part = path;
    part += number == 1 ? ".part" : "." + std::to_string(number) + ".part";
    if (parts.insert(part).second) return part;
  }
}

void GiveBack(const std::filesystem::path& part) {
  std::lock_guard lock(mutex);
  parts.erase(part);
}

FileStream CreatePart(const std::filesystem::path& part) {
  try {
    return FileStream::Create(part);
  } catch (...) {
    GiveBack(part);
    throw;
  }
}

}  // namespace

AtomicFile::AtomicFile(std::filesystem::path path)
    : path_(std::move(path)), part_(TakePart(path_)), file_(CreatePart(part_)) {}

AtomicFile::~AtomicFile() {
  std::error_code ignored;
  if (!isKept_) std::filesystem::remove(part_, ignored);
  GiveBack(part_);
}

void AtomicFile::Close() {
  if (isKept_) return;
  file_.Close();
  std::filesystem::rename(part_, path_);
  isKept_ = true;
}

void WriteFile(const std::filesystem::path& path, BytesView bytes) {
  AtomicFile file(path);
  file.Write(bytes);
  file.Close();
}

}  // namespace engine
