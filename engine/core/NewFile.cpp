/*
 * Writes to a neighbouring file with ".part" added to its name, which Close renames to the real
 * path and the destructor otherwise deletes.
 */
#include "engine/core/NewFile.h"

namespace engine {
namespace {

std::filesystem::path PartOf(std::filesystem::path path) {
  if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
  return path += ".part";
}

}  // namespace

NewFile::NewFile(std::filesystem::path path)
    : path_(std::move(path)), part_(PartOf(path_)), file_(FileStream::Create(part_)) {}

NewFile::~NewFile() {
  std::error_code absent;
  if (!isKept_) std::filesystem::remove(part_, absent);
}

void NewFile::Close() {
  if (isKept_) return;
  file_.Close();
  std::filesystem::rename(part_, path_);
  // Set last, so that the destructor still removes the part if closing or renaming throws.
  isKept_ = true;
}

void WriteFile(const std::filesystem::path& path, BytesView bytes) {
  NewFile file(path);
  file.Write(bytes);
  file.Close();
}

}  // namespace engine
