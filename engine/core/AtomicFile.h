#pragma once

#include <filesystem>

#include "engine/core/Stream.h"

namespace engine {

// Writes a file that appears complete or not at all. An old file at the path stays there until Close replaces it.
// Without Close it does not change, even if the program is killed. Call Sync before Close for files that must also
// survive a power failure, which can otherwise leave an empty file; it is slow.
class AtomicFile : public Stream {
 public:
  explicit AtomicFile(std::filesystem::path path);  // also creates its folder
  ~AtomicFile() override;

  void Write(BytesView bytes) override { file_.Write(bytes); }
  void Flush() override { file_.Flush(); }
  void Sync() { file_.Sync(); }
  void Close() override;

 private:
  std::filesystem::path path_, temporaryPath_;
  FileStream file_;
  bool isCommitted_ = false;
};

void WriteFile(const std::filesystem::path& path, BytesView bytes);  // writes everything or nothing

}  // namespace engine
