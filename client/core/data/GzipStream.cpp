#include "client/core/data/GzipStream.h"

#include <zlib.h>

#include <algorithm>
#include <limits>

namespace Hux {

GzipStream::GzipStream(engine::Stream& packed)
    : packed_(packed),
      unpacker_(new z_stream(),
                [](z_stream* unpacker) {
                  inflateEnd(unpacker);
                  delete unpacker;
                }),
      input_(1 << 14) {
  constexpr int kGzip = 16;
  if (inflateInit2(unpacker_.get(), MAX_WBITS + kGzip) != Z_OK) throw std::bad_alloc();
}

std::size_t GzipStream::Read(std::span<std::uint8_t> into) {
  z_stream& unpacker = *unpacker_;
  const auto room = static_cast<uInt>(std::min<std::size_t>(into.size(), std::numeric_limits<uInt>::max()));
  unpacker.next_out = into.data();
  unpacker.avail_out = room;
  while (!isOver_ && unpacker.avail_out == room && room > 0) {
    if (unpacker.avail_in == 0) {
      unpacker.next_in = input_.data();
      unpacker.avail_in = static_cast<uInt>(packed_.Read(input_));
      if (unpacker.avail_in == 0) throw std::runtime_error("Packed data ends too early");
    }
    const int result = inflate(&unpacker, Z_NO_FLUSH);
    if (result != Z_OK && result != Z_STREAM_END) throw std::runtime_error("Packed data is damaged");
    isOver_ = result == Z_STREAM_END;
    while (isOver_ && packed_.Read(input_) > 0) continue;
  }
  return room - unpacker.avail_out;
}

}  // namespace Hux
