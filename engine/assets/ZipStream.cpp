/*
 * Decodes a zip archive front to back from a source that is never rewound. Next skips what is left
 * of the current entry, reads the following header and resets the counters; Read copies or
 * inflates data and, at its end, has EndEntry check sizes and checksum. Records and entry data
 * come from the same input buffer, so each step must consume exactly its own bytes for the next to
 * start at the right place.
 */
#include "engine/assets/ZipStream.h"

#include <algorithm>
#include <stdexcept>

#include "engine/assets/ZipRecord.h"

namespace engine {

using namespace ziprecord;

constexpr std::uint32_t kSizeInExtraFields = 0xffffffff;  // in place of a size that is stored in the extra fields

ZipStream::ZipStream(Stream& source) : source_(source) {
  // Negative window bits select raw deflate data without a zlib header, which is how zip stores
  // it.
  if (inflateInit2(&inflater_, -MAX_WBITS) != Z_OK) throw std::bad_alloc();
}
ZipStream::~ZipStream() { inflateEnd(&inflater_); }

const ZipStream::Entry* ZipStream::Next() {
  if (hasEnded_) return nullptr;
  SkipRest();
  // These 4 bytes are gone when ReadHeader runs, so its offsets are 4 less than in the full
  // record: the flags are at 2, not 6.
  const std::uint64_t kind = ReadNumber(4);
  hasEnded_ = kind == kCentralDirectory || kind == kEndOfCentralDirectory;
  if (hasEnded_) return nullptr;
  if (kind != kLocalFileHeader) throw std::runtime_error("not a zip archive, or a damaged one");
  ReadHeader();
  return &entry_;
}

void ZipStream::ReadHeader() {
  const Bytes header = ReadBytes(26);
  const std::uint64_t flags = NumberAt(header, 2, 2);
  const std::uint64_t method = NumberAt(header, 4, 2);
  const std::uint64_t compressedSize = NumberAt(header, 14, 4);
  const std::uint64_t size = NumberAt(header, 18, 4);
  const bool sizesFollowData = flags & kSizesFollowData;
  entry_ = {.name = std::string(AsText(ReadBytes(NumberAt(header, 22, 2)))), .size = {}, .crc = {}};
  const Bytes extra = ReadBytes(NumberAt(header, 24, 2));
  compressedSize_.reset();
  has64BitSizes_ = false;
  if (!sizesFollowData) {
    entry_.crc = static_cast<std::uint32_t>(NumberAt(header, 10, 4));
    compressedSize_ = compressedSize;
  }
  // Also needed if the sizes follow the data, to learn whether those have 64 bits.
  ReadSizes(extra, size);
  if (sizesFollowData) {
    entry_.size.reset();
    compressedSize_.reset();
  }
  if (flags & kIsEncrypted) throw std::runtime_error(entry_.name + " is encrypted");
  constexpr std::uint64_t kStored = 0, kDeflated = 8;
  if (method != kStored && method != kDeflated)
    throw std::runtime_error(entry_.name + " is compressed by an unknown method");
  isCompressed_ = method == kDeflated;
  // Deflated data marks its own end; stored data does not.
  if (!isCompressed_ && !compressedSize_) throw std::runtime_error(entry_.name + " does not say where it ends");
  compressedRead_ = read_ = 0;
  crc_ = 0;
  isInflated_ = isAtEnd_ = false;
  inflateReset(&inflater_);
}

// Reads the entry's sizes. If one needs 64 bits, it is in an extra field, which leaves out sizes that fit into the
// header.
void ZipStream::ReadSizes(BytesView extra, std::uint64_t size) {
  entry_.size = size;
  while (extra.size() >= 4) {
    const std::size_t length = std::min<std::size_t>(NumberAt(extra, 2, 2), extra.size() - 4);
    BytesView field = extra.subspan(4, length);
    if (NumberAt(extra, 0, 2) == 1) {
      has64BitSizes_ = true;
      // The sizes appear in this order. With 0xffffffff and 100 in the header, the field's first 8
      // bytes are the uncompressed size, and 100 stays.
      for (std::optional<std::uint64_t>* value : {&entry_.size, &compressedSize_}) {
        if (*value != kSizeInExtraFields || field.size() < 8) continue;
        *value = NumberAt(field, 0, 8);
        field = field.subspan(8);
      }
    }
    extra = extra.subspan(4 + length);
  }
}

std::size_t ZipStream::Read(std::span<std::uint8_t> into) {
  // An empty `into` must return here, because further down a count of 0 means the end of the data.
  if (isAtEnd_ || into.empty()) return 0;
  const std::size_t count = isCompressed_ ? Inflate(into) : Copy(into);
  crc_ = static_cast<std::uint32_t>(crc32_z(crc_, into.data(), count));
  read_ += count;
  if (entry_.size && read_ > *entry_.size) throw std::runtime_error(entry_.name + " is larger than the archive says");
  if (count == 0) EndEntry();
  return count;
}

std::size_t ZipStream::Copy(std::span<std::uint8_t> into) {
  const std::uint64_t left = *compressedSize_ - compressedRead_;
  if (left == 0) return 0;
  FillInput();
  const std::size_t count = std::min({into.size(), UnusedInput().size(), static_cast<std::size_t>(left)});
  std::copy_n(UnusedInput().begin(), count, into.begin());
  Advance(count);
  return count;
}

std::size_t ZipStream::Inflate(std::span<std::uint8_t> into) {
  inflater_.next_out = into.data();
  inflater_.avail_out = static_cast<uInt>(into.size());
  while (!isInflated_ && inflater_.avail_out > 0) {
    // Without a known size, the whole buffer may be offered, since inflate stops where the deflate
    // data ends.
    const std::uint64_t left = compressedSize_ ? *compressedSize_ - compressedRead_ : input_.size();
    if (left == 0) throw std::runtime_error(entry_.name + " ends too early");
    FillInput();
    const BytesView input = UnusedInput().first(std::min<std::size_t>(UnusedInput().size(), left));
    inflater_.next_in = const_cast<Bytef*>(input.data());
    inflater_.avail_in = static_cast<uInt>(input.size());
    const int result = inflate(&inflater_, Z_NO_FLUSH);
    // Input that inflate did not use stays for the next step: of 500 bytes offered with 120 left
    // over, 380 are consumed.
    Advance(input.size() - inflater_.avail_in);
    if (result != Z_OK && result != Z_STREAM_END) throw std::runtime_error(entry_.name + " is damaged");
    isInflated_ = result == Z_STREAM_END;
  }
  return into.size() - inflater_.avail_out;
}

void ZipStream::EndEntry() {
  isAtEnd_ = true;
  if (!compressedSize_) {
    // The descriptor's leading kind is optional, so the first 4 bytes are either that or already
    // the checksum. It takes 16 or 12 bytes, or 24 or 20 with 64-bit sizes.
    const std::uint64_t first = ReadNumber(4);
    entry_.crc = static_cast<std::uint32_t>(first == kDataDescriptor ? ReadNumber(4) : first);
    compressedSize_ = ReadNumber(has64BitSizes_ ? 8 : 4);
    entry_.size = ReadNumber(has64BitSizes_ ? 8 : 4);
  }
  if (read_ != *entry_.size || compressedRead_ != *compressedSize_) {
    // If the deflate data ended after 80 of 100 bytes, the entry stays open so that Next can skip
    // the other 20.
    isAtEnd_ = compressedRead_ >= *compressedSize_;
    throw std::runtime_error(entry_.name + " is not as large as the archive says");
  }
  if (crc_ != *entry_.crc) throw std::runtime_error(entry_.name + " has a wrong checksum");
}

void ZipStream::SkipRest() {
  if (isAtEnd_) return;
  // Only decoding finds the end here, so damage in a skipped entry makes Next throw. With a known
  // size, skipped data is not checked.
  if (!compressedSize_) {
    std::uint8_t part[4096];
    while (Read(part) > 0) continue;
    return;
  }
  while (compressedRead_ < *compressedSize_) {
    FillInput();
    Advance(std::min<std::size_t>(UnusedInput().size(), *compressedSize_ - compressedRead_));
  }
}

void ZipStream::FillInput() {
  if (inputStart_ < inputEnd_) return;
  if (hasSourceEnded_) throw std::runtime_error("the archive is truncated");
  hasSourceEnded_ = true;  // stays true if Read throws
  inputStart_ = 0;
  inputEnd_ = 0;
  inputEnd_ = source_.Read(input_);
  hasSourceEnded_ = inputEnd_ == 0;
  if (hasSourceEnded_) throw std::runtime_error("the archive is truncated");
}

// Joins parts across refills: 26 bytes come as 10 and 16 if only 10 are left in the buffer. Does
// not change `compressedRead_`, which counts entry data and not records.
Bytes ZipStream::ReadBytes(std::size_t count) {
  Bytes bytes;
  while (bytes.size() < count) {
    FillInput();
    const BytesView part = UnusedInput().first(std::min(UnusedInput().size(), count - bytes.size()));
    bytes.insert(bytes.end(), part.begin(), part.end());
    inputStart_ += part.size();
  }
  return bytes;
}

std::uint64_t ZipStream::ReadNumber(int bytes) {
  return NumberAt(ReadBytes(static_cast<std::size_t>(bytes)), 0, bytes);
}

void ZipStream::Advance(std::size_t count) {
  inputStart_ += count;
  compressedRead_ += count;
}

}  // namespace engine
