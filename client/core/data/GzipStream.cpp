#include "client/core/data/GzipStream.h"

#include <zlib.h>

#include <algorithm>
#include <limits>

namespace Hux {

static constexpr int kGzip = 16;  // added to the window bits, makes zlib use the gzip format

GzipStream::GzipStream(engine::Stream& packed)
    : packed_(packed),
      unpacker_(new z_stream(),
                [](z_stream* unpacker) {
                  inflateEnd(unpacker);
                  delete unpacker;
                }),
      input_(1 << 14) {
  if (inflateInit2(unpacker_.get(), MAX_WBITS + kGzip) != Z_OK) throw std::bad_alloc();
}

std::size_t GzipStream::Read(std::span<std::uint8_t> into) {
  z_stream& unpacker = *unpacker_;
  const auto room = static_cast<uInt>(std::min<std::size_t>(into.size(), std::numeric_limits<uInt>::max()));
  unpacker.next_out = into.data();
  unpacker.avail_out = room;
  while (!isOver_ && unpacker.avail_out == room && room > 0) {
    if (!HasInput()) throw std::runtime_error("Packed data ends too early");
    const int result = inflate(&unpacker, Z_NO_FLUSH);
    if (result != Z_OK && result != Z_STREAM_END) throw std::runtime_error("Packed data is damaged");
    isOver_ = result == Z_STREAM_END && !BeginMember();
  }
  return room - unpacker.avail_out;
}

bool GzipStream::HasInput() {
  if (unpacker_->avail_in == 0) {
    unpacker_->next_in = input_.data();
    unpacker_->avail_in = static_cast<uInt>(packed_.Read(input_));
  }
  return unpacker_->avail_in > 0;
}

// Begins the next member, and returns false if there is none. Anything else behind a member is padding.
bool GzipStream::BeginMember() {
  constexpr std::uint8_t kFirstByte = 0x1F;
  if (HasInput() && *unpacker_->next_in == kFirstByte) return inflateReset(unpacker_.get()) == Z_OK;
  while (packed_.Read(input_) > 0) continue;
  return false;
}

std::string UnpackText(engine::BytesView packed, std::size_t maxSize) {
  constexpr std::size_t kUsualRate = 8, kMinimum = 1 << 12;
  engine::MemoryStream source(engine::Bytes(packed.begin(), packed.end()));
  GzipStream unpacked(source);
  std::string text(packed.size() * kUsualRate + kMinimum, '\0');
  for (std::size_t length = 0;;) {
    if (length == text.size()) text.resize(2 * length);
    const std::size_t read =
        unpacked.Read({reinterpret_cast<std::uint8_t*>(text.data()) + length, text.size() - length});
    length += read;
    if (length > maxSize) throw std::runtime_error("Packed data exceeds its maximum size");
    if (read == 0) {
      text.resize(length);
      return text;
    }
  }
}

engine::Bytes PackText(std::string_view text) {
  constexpr int kMemory = 8;
  z_stream packer{};
  deflateInit2(&packer, Z_DEFAULT_COMPRESSION, Z_DEFLATED, MAX_WBITS + kGzip, kMemory, Z_DEFAULT_STRATEGY);
  engine::Bytes packed(deflateBound(&packer, text.size()));
  packer.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
  packer.avail_in = static_cast<uInt>(text.size());
  packer.next_out = packed.data();
  packer.avail_out = static_cast<uInt>(packed.size());
  deflate(&packer, Z_FINISH);
  packed.resize(packer.total_out);
  deflateEnd(&packer);
  return packed;
}

}  // namespace Hux
