#pragma once

#include <cstdint>
#include <filesystem>
#include <utility>

namespace Hux {

// A small file "NAME.hash" next to an extracted one, with the hash of the extracted content as a decimal number.
class HashFile {
 public:
  explicit HashFile(std::filesystem::path extracted) : path_(std::move(extracted += ".hash")) {}

  bool Matches(std::int64_t value) const;  // a file without a number counts as 0; an absent file never matches
  void Write(std::int64_t value) const;    // if it can't be written, the file is absent afterwards
  void Remove() const;

 private:
  std::filesystem::path path_;
};

}  // namespace Hux
