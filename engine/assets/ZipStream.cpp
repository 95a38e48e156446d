#include "engine/assets/ZipStream.h"

#include <algorithm>
#include <stdexcept>

#include "engine/assets/ZipRecord.h"

namespace engine {

using namespace ziprecord;

constexpr std::uint32_t kSizeInExtraFields = 0xffffffff;  // in place of a size that is stored in the extra fields

ZipStream::ZipStream(Stream& source) : source_(source) {
  if (inflateInit2(&unpacker_, -MAX_WBITS) != Z_OK) throw std::bad_alloc();
}
ZipStream::~ZipStream() { inflateEnd(&unpacker_); }

const ZipStream::Entry* ZipStream::Next() {
  if (isLast_) return nullptr;
  SkipRest();
  const std::uint64_t kind = TakeNumber(4);
  isLast_ = kind == kDirectory || kind == kEnd;
  if (isLast_) return nullptr;
  if (kind != kEntry) throw std::runtime_error("not a zip archive, or a damaged one");
  ReadHeader();
  return &entry_;
}

void ZipStream::ReadHeader() {
  const Bytes header = Take(26);
  const std::uint64_t flags = NumberAt(header, 2, 2);
  const std::uint64_t method = NumberAt(header, 4, 2);
  const std::uint64_t packed = NumberAt(header, 14, 4);
  const std::uint64_t size = NumberAt(header, 18, 4);
  const bool sizesFollowData = flags & kSizesFollowData;
  entry_ = {.name = std::string(AsText(Take(NumberAt(header, 22, 2)))), .size = {}, .crc = {}};
  const Bytes extra = Take(NumberAt(header, 24, 2));
  packedSize_.reset();
  has64BitSizes_ = false;
  if (!sizesFollowData) {
    entry_.crc = static_cast<std::uint32_t>(NumberAt(header, 10, 4));
    packedSize_ = packed;
  }
  ReadSizes(extra, size);
  if (sizesFollowData) {
    entry_.size.reset();
    packedSize_.reset();
  }
  if (flags & kIsEncrypted) throw std::runtime_error(entry_.name + " is encrypted");
  constexpr std::uint64_t kStored = 0, kDeflated = 8;
  if (method != kStored && method != kDeflated) throw std::runtime_error(entry_.name + " is packed in an unknown way");
  isPacked_ = method == kDeflated;
  if (!isPacked_ && !packedSize_) throw std::runtime_error(entry_.name + " does not say where it ends");
  packedRead_ = read_ = 0;
  crc_ = 0;
  isUnpacked_ = isAtEnd_ = false;
  inflateReset(&unpacker_);
}

// Sizes that need 64 bits are in an extra field, which contains only those that do not fit into the header.
void ZipStream::ReadSizes(BytesView extra, std::uint64_t size) {
  entry_.size = size;
  while (extra.size() >= 4) {
    const std::size_t length = std::min<std::size_t>(NumberAt(extra, 2, 2), extra.size() - 4);
    BytesView field = extra.subspan(4, length);
    if (NumberAt(extra, 0, 2) == 1) {
      has64BitSizes_ = true;
      for (std::optional<std::uint64_t>* value : {&entry_.size, &packedSize_}) {
        if (*value != kSizeInExtraFields || field.size() < 8) continue;
        *value = NumberAt(field, 0, 8);
        field = field.subspan(8);
      }
    }
    extra = extra.subspan(4 + length);
  }
}

std::size_t ZipStream::Read(std::span<std::uint8_t> into) {
  if (isAtEnd_ || into.empty()) return 0;
  const std::size_t count = isPacked_ ? Unpack(into) : Copy(into);
  crc_ = static_cast<std::uint32_t>(crc32_z(crc_, into.data(), count));
  read_ += count;
  if (entry_.size && read_ > *entry_.size) throw std::runtime_error(entry_.name + " is larger than the archive says");
  if (count == 0) EndEntry();
  return count;
}

std::size_t ZipStream::Copy(std::span<std::uint8_t> into) {
  const std::uint64_t left = *packedSize_ - packedRead_;
  if (left == 0) return 0;
  Fill();
  const std::size_t count = std::min({into.size(), UnusedInput().size(), static_cast<std::size_t>(left)});
  std::copy_n(UnusedInput().begin(), count, into.begin());
  Advance(count);
  return count;
}

std::size_t ZipStream::Unpack(std::span<std::uint8_t> into) {
  unpacker_.next_out = into.data();
  unpacker_.avail_out = static_cast<uInt>(into.size());
  while (!isUnpacked_ && unpacker_.avail_out > 0) {
    const std::uint64_t left = packedSize_ ? *packedSize_ - packedRead_ : input_.size();
    if (left == 0) throw std::runtime_error(entry_.name + " ends too early");
    Fill();
    const BytesView input = UnusedInput().first(std::min<std::size_t>(UnusedInput().size(), left));
    unpacker_.next_in = const_cast<Bytef*>(input.data());
    unpacker_.avail_in = static_cast<uInt>(input.size());
    const int result = inflate(&unpacker_, Z_NO_FLUSH);
    Advance(input.size() - unpacker_.avail_in);
    if (result != Z_OK && result != Z_STREAM_END) throw std::runtime_error(entry_.name + " is damaged");
    isUnpacked_ = result == Z_STREAM_END;
  }
  return into.size() - unpacker_.avail_out;
}

void ZipStream::EndEntry() {
  isAtEnd_ = true;
  if (!packedSize_) {
    const std::uint64_t first = TakeNumber(4);
    entry_.crc = static_cast<std::uint32_t>(first == kSizes ? TakeNumber(4) : first);
    packedSize_ = TakeNumber(has64BitSizes_ ? 8 : 4);
    entry_.size = TakeNumber(has64BitSizes_ ? 8 : 4);
  }
  if (read_ != *entry_.size || packedRead_ != *packedSize_) {
    isAtEnd_ = packedRead_ >= *packedSize_;
    throw std::runtime_error(entry_.name + " is not as large as the archive says");
  }
  if (crc_ != *entry_.crc) throw std::runtime_error(entry_.name + " has a wrong checksum");
}

void ZipStream::SkipRest() {
  if (isAtEnd_) return;
  if (!packedSize_) {
    std::uint8_t part[4096];
    while (Read(part) > 0) continue;
    return;
  }
  while (packedRead_ < *packedSize_) {
    Fill();
    Advance(std::min<std::size_t>(UnusedInput().size(), *packedSize_ - packedRead_));
  }
}

void ZipStream::Fill() {
  if (at_ < end_) return;
  if (hasSourceEnded_) throw std::runtime_error("the archive is truncated");
  hasSourceEnded_ = true;  // stays true if Read throws
  at_ = 0;
  end_ = 0;
  end_ = source_.Read(input_);
  hasSourceEnded_ = end_ == 0;
  if (hasSourceEnded_) throw std::runtime_error("the archive is truncated");
}

Bytes ZipStream::Take(std::size_t count) {
  Bytes bytes;
  while (bytes.size() < count) {
    Fill();
    const BytesView part = UnusedInput().first(std::min(UnusedInput().size(), count - bytes.size()));
    bytes.insert(bytes.end(), part.begin(), part.end());
    at_ += part.size();
  }
  return bytes;
}

std::uint64_t ZipStream::TakeNumber(int bytes) { return NumberAt(Take(static_cast<std::size_t>(bytes)), 0, bytes); }

void ZipStream::Advance(std::size_t count) {
  at_ += count;
  packedRead_ += count;
}

}  // namespace engine
