/*
 * Unpacks gzip data piece by piece with zlib, and converts whole texts in both directions.
 * GzipStream refills its input buffer from the source when zlib has used it up; unread input stays
 * there between calls. DecompressText calls `Read` until it returns 0, and CompressText does its
 * work in a single pass.
 */
#include "client/core/data/GzipStream.h"

#include <zlib.h>

#include <algorithm>
#include <limits>

namespace Hux {

static constexpr int kGzipFlag = 16;  // added to the window bits, makes zlib use the gzip format

// The z_stream starts zeroed, which makes zlib use its own allocator. The deleter ends the
// inflater before freeing it, also if the constructor throws.
GzipStream::GzipStream(engine::Stream& compressed)
    : compressed_(compressed),
      inflater_(new z_stream(),
                [](z_stream* inflater) {
                  inflateEnd(inflater);
                  delete inflater;
                }),
      input_(1 << 14) {
  if (inflateInit2(inflater_.get(), MAX_WBITS + kGzipFlag) != Z_OK) throw std::bad_alloc();
}

std::size_t GzipStream::Read(std::span<std::uint8_t> into) {
  z_stream& inflater = *inflater_;
  // zlib counts in uInt, so a larger buffer is filled only in part.
  const auto capacity = static_cast<uInt>(std::min<std::size_t>(into.size(), std::numeric_limits<uInt>::max()));
  inflater.next_out = into.data();
  inflater.avail_out = capacity;
  // zlib can use up input, such as a header, without any output. The loop goes on until there is
  // some, because 0 tells the caller that the data is over.
  while (!isOver_ && inflater.avail_out == capacity && capacity > 0) {
    if (!HasInput()) throw std::runtime_error("Compressed data ends too early");
    const int result = inflate(&inflater, Z_NO_FLUSH);
    if (result != Z_OK && result != Z_STREAM_END) throw std::runtime_error("Compressed data is damaged");
    // A gzip file may consist of several members in a row, which are read as one text.
    isOver_ = result == Z_STREAM_END && !BeginMember();
  }
  return capacity - inflater.avail_out;
}

bool GzipStream::HasInput() {
  if (inflater_->avail_in == 0) {
    inflater_->next_in = input_.data();
    inflater_->avail_in = static_cast<uInt>(compressed_.Read(input_));
  }
  return inflater_->avail_in > 0;
}

// Begins the next member. If there is none, skips the padding after the last one and returns false.
bool GzipStream::BeginMember() {
  constexpr std::uint8_t kFirstByte = 0x1F;
  // Resetting keeps the unread input, where the next member begins.
  if (HasInput() && *inflater_->next_in == kFirstByte) return inflateReset(inflater_.get()) == Z_OK;
  while (compressed_.Read(input_) > 0) continue;
  return false;
}

std::string DecompressText(engine::BytesView compressed, std::size_t maxSize) {
  constexpr std::size_t kTypicalCompressionRatio = 8, kMinSize = 1 << 12;
  engine::MemoryStream source(engine::Bytes(compressed.begin(), compressed.end()));
  GzipStream decompressed(source);
  std::string text(compressed.size() * kTypicalCompressionRatio + kMinSize, '\0');
  for (std::size_t length = 0;;) {
    // `Read` returns 0 for an empty buffer, which would look like the end, so there must be room
    // before each call.
    if (length == text.size()) text.resize(2 * length);
    const std::size_t read =
        decompressed.Read({reinterpret_cast<std::uint8_t*>(text.data()) + length, text.size() - length});
    length += read;
    // Checked after each piece, so that a small input cannot unpack without limit. Exactly
    // `maxSize` bytes are allowed.
    if (length > maxSize) throw std::runtime_error("Compressed data exceeds its maximum size");
    if (read == 0) {
      text.resize(length);
      return text;
    }
  }
}

engine::Bytes CompressText(std::string_view text) {
  constexpr int kMemoryLevel = 8;
  z_stream deflater{};
  deflateInit2(&deflater, Z_DEFAULT_COMPRESSION, Z_DEFLATED, MAX_WBITS + kGzipFlag, kMemoryLevel, Z_DEFAULT_STRATEGY);
  // The bound depends on the settings above, so it is asked for after them. With that much room,
  // one call with Z_FINISH completes the data.
  engine::Bytes compressed(deflateBound(&deflater, text.size()));
  deflater.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
  deflater.avail_in = static_cast<uInt>(text.size());
  deflater.next_out = compressed.data();
  deflater.avail_out = static_cast<uInt>(compressed.size());
  deflate(&deflater, Z_FINISH);
  compressed.resize(deflater.total_out);
  deflateEnd(&deflater);
  return compressed;
}

}  // namespace Hux
