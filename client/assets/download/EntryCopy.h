#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <memory>

#include "client/assets/download/HashFile.h"
#include "engine/assets/ZipArchive.h"
#include "engine/core/AtomicFile.h"

namespace Hux {

// Copies an entry out of an archive, unless the copy is up to date. A file "NAME.hash" next to the copy stores the hash
// of its content.
class EntryCopy {
 public:
  EntryCopy(std::shared_ptr<const engine::ZipArchive> archive, const engine::ZipArchive::Entry& entry,
            std::filesystem::path path, std::int64_t hash, std::size_t maxBytesPerStep = 1'232'896);

  bool IsNeeded() const;
  // Copies up to `maxBytesPerStep` bytes. Returns false when done; only then does the copy replace an old one.
  bool Step();

 private:
  const std::shared_ptr<const engine::ZipArchive> archive_;
  const engine::ZipArchive::Entry& entry_;
  const std::filesystem::path path_;
  const std::int64_t hash_;
  const std::size_t maxBytesPerStep_;
  const HashFile hashFile_;
  std::unique_ptr<engine::Stream> source_;
  std::unique_ptr<engine::AtomicFile> file_;
  engine::Bytes buffer_;
};

}  // namespace Hux
