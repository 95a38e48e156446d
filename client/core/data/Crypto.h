#pragma once

#include <cstddef>
#include <memory>
#include <string_view>

#include "engine/core/Bytes.h"

namespace engine {
class Stream;
}

namespace Hux {

struct Crypto {
  static engine::Bytes CreateKey(std::string_view text);  // the bytes of the text, unchanged
  static engine::Bytes RandomBytes(std::size_t length);   // cryptographically secure

  // AES in CFB mode, so the output is as long as the input. Throws unless the key has 16, 24 or 32 bytes. The
  // initialization vector is always zero, because players already have such files. So two files with the same key
  // reveal whether they start with the same data. `stream` must outlive the cipher and is closed with it.
  static std::unique_ptr<engine::Stream> CreateEncryptionStream(engine::BytesView key, engine::Stream& stream);
  static std::unique_ptr<engine::Stream> CreateDecryptionStream(engine::BytesView key, engine::Stream& stream);
};

}  // namespace Hux
