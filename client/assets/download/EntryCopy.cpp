/*
 * Copies an archive entry in steps, so that the caller decides when to continue, and records its
 * hash once the new file is in place.
 */
#include "client/assets/download/EntryCopy.h"

namespace Hux {

EntryCopy::EntryCopy(std::shared_ptr<const engine::ZipArchive> archive, const engine::ZipArchive::Entry& entry,
                     std::filesystem::path path, std::int64_t hash, std::size_t maxBytesPerStep)
    : archive_(std::move(archive)),
      entry_(entry),
      path_(std::move(path)),
      hash_(hash),
      maxBytesPerStep_(maxBytesPerStep),
      hashFile_(path_) {}

bool EntryCopy::IsNeeded() const {
  std::error_code error;
  // If the size can't be read, the returned value is the largest integer, so the copy counts as
  // outdated.
  return !hashFile_.Matches(hash_) || std::filesystem::file_size(path_, error) != entry_.size;
}

bool EntryCopy::Step() {
  if (!file_) {
    source_ = archive_->Open(entry_.name);
    file_ = std::make_unique<engine::AtomicFile>(path_);
    buffer_.resize(maxBytesPerStep_);
  }
  const std::size_t count = source_->Read(buffer_);
  file_->Write({buffer_.data(), count});
  // The end shows only when a read returns nothing, so even an empty entry creates its file.
  if (count > 0) return true;
  hashFile_.Remove();  // it describes the old file
  file_->Close();
  hashFile_.Write(hash_);
  return false;
}

}  // namespace Hux
