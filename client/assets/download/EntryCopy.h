#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>

#include "client/assets/download/HashFile.h"
#include "engine/assets/ZipArchive.h"
#include "engine/core/NewFile.h"

namespace Hux {

// Copies an entry out of an archive, once for each hash that tells its content: a file "NAME.hash" beside the copy
// keeps that.
class EntryCopy {
 public:
  EntryCopy(std::shared_ptr<const engine::ZipArchive> archive, const engine::ZipArchive::Entry& entry,
            std::filesystem::path path, std::int64_t hash, std::size_t slice = 1'232'896);

  bool IsNeeded() const;
  bool Step();  // So many bytes. False when all was copied; only then does the copy take the place of an old one.

 private:
  const std::shared_ptr<const engine::ZipArchive> archive_;
  const engine::ZipArchive::Entry& entry_;
  const std::filesystem::path path_;
  const std::int64_t hash_;
  const std::size_t slice_;
  const HashFile hashFile_;
  std::unique_ptr<engine::Stream> source_;
  std::unique_ptr<engine::NewFile> file_;
  engine::Bytes buffer_;
};

}  // namespace Hux
