#pragma once

#include <string>
#include <utility>

#include "engine/assets/Asset.h"
#include "engine/core/Bytes.h"

namespace engine {

// The raw content of a file: a word list, a settings file, a certificate.
class TextAsset : public Asset {
 public:
  explicit TextAsset(Bytes bytes) : bytes_(std::move(bytes)) {}

  BytesView GetBytes() const { return bytes_; }
  std::string Text() const;  // drops a byte order mark, and replaces invalid UTF-8 with U+FFFD

 private:
  Bytes bytes_;
};

}  // namespace engine
