#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/Stream.h"

struct z_stream_s;

namespace Hux {

// Decompresses another stream in gzip format, which may have several members, and reads it to its end. `compressed`
// must outlive this stream. Throws std::runtime_error if the data is damaged or ends too early.
class GzipStream : public engine::Stream {
 public:
  explicit GzipStream(engine::Stream& compressed);
  std::size_t Read(std::span<std::uint8_t> into) override;

 private:
  bool HasInput();
  bool BeginMember();

  engine::Stream& compressed_;
  std::unique_ptr<z_stream_s, void (*)(z_stream_s*)> inflater_;
  engine::Bytes input_;
  bool isOver_ = false;
};

// Decompresses a whole text. Throws std::runtime_error if the text exceeds `maxSize` bytes or the data is damaged.
std::string DecompressText(engine::BytesView compressed, std::size_t maxSize);
engine::Bytes CompressText(std::string_view text);

}  // namespace Hux
