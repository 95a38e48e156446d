#pragma once

#include <cstdint>
#include <filesystem>

namespace Hux {

// A small file "NAME.hash" beside an extracted one. It tells in decimal digits which content was extracted.
class HashFile {
 public:
  explicit HashFile(std::filesystem::path extracted) : path_(std::move(extracted += ".hash")) {}

  bool Holds(std::int64_t value) const;  // a file that tells no number counts as 0, an absent one as nothing
  void Write(std::int64_t value) const;  // one that cannot be written is absent afterwards
  void Remove() const;

 private:
  std::filesystem::path path_;
};

}  // namespace Hux
