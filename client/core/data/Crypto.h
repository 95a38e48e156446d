#pragma once

#include <memory>
#include <string_view>

#include "engine/core/Bytes.h"

namespace engine {
class Stream;
}

namespace Hux {

struct Crypto {
  static engine::Bytes CreateKey(std::string_view text);  // its bytes as they are
  static engine::Bytes RandomBytes(std::size_t length);   // that nobody can foresee

  // AES in CFB mode: as many bytes come out as go in. The key has 16, 24 or 32 bytes; any other length throws. Every
  // stream starts from the same state, because the files on players' devices do: what two files under one key have
  // in common at their start can be seen. `stream` must outlive the cipher and is closed with it.
  static std::unique_ptr<engine::Stream> CreateEncryptionStream(engine::BytesView key, engine::Stream& stream);
  static std::unique_ptr<engine::Stream> CreateDecryptionStream(engine::BytesView key, engine::Stream& stream);
};

}  // namespace Hux
