#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Stream.h"

struct z_stream_s;

namespace Hux {

// Unpacks what another stream, which must outlive it, gives in the gzip format, in one member or in several, and reads
// that one to its end. Throws std::runtime_error where it is damaged or ends too early.
class GzipStream : public engine::Stream {
 public:
  explicit GzipStream(engine::Stream& packed);
  std::size_t Read(std::span<std::uint8_t> into) override;

 private:
  bool HasInput();
  bool BeginMember();

  engine::Stream& packed_;
  std::unique_ptr<z_stream_s, void (*)(z_stream_s*)> unpacker_;
  engine::Bytes input_;
  bool isOver_ = false;
};

// All of a text that is at hand. Also throws where there are more than `most` bytes.
std::string UnpackText(engine::BytesView packed, std::size_t most);
engine::Bytes PackText(std::string_view text);

}  // namespace Hux
