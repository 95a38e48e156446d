#pragma once

#include "engine/core/Stream.h"

namespace engine {

// Writes a file that appears whole or not at all. Until Close has returned, what was at the path stays there; without
// it nothing has changed, whenever the program ends.
class NewFile : public Stream {
 public:
  explicit NewFile(std::filesystem::path path);  // its folder is made too
  ~NewFile() override;

  void Write(BytesView bytes) override { file_.Write(bytes); }
  void Flush() override { file_.Flush(); }
  void Close() override;

 private:
  std::filesystem::path path_, part_;
  FileStream file_;
  bool isKept_ = false;
};

void WriteFile(const std::filesystem::path& path, BytesView bytes);  // all of it, or nothing

}  // namespace engine
