#pragma once

#include <zlib.h>

#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/Stream.h"

namespace engine {

// The entries of a zip archive, one after another, while the archive itself still comes. It is never held whole. What
// breaks an entry throws from Read, and those behind it may still be good; what breaks the archive throws from Next.
//
//   ZipStream zip(download);
//   while (const ZipStream::Entry* entry = zip.Next()) {
//     while (const std::size_t count = zip.Read(part)) ...
//   }
class ZipStream : public Stream {
 public:
  struct Entry {
    std::string name;  // as the archive says: not to be used as a path unchecked
    // Of its data, unpacked. Where the archive tells them only behind the data, they are there once that was read.
    std::optional<std::uint64_t> size;
    std::optional<std::uint32_t> crc;
  };

  explicit ZipStream(Stream& source);  // which outlives it
  ~ZipStream() override;
  ZipStream(const ZipStream&) = delete;
  ZipStream& operator=(const ZipStream&) = delete;

  const Entry* Next();  // null behind the last one; what was not read of the one before is passed over
  // Data of this entry. It gives 0 only when all has come, and was of the right size and checksum.
  std::size_t Read(std::span<std::uint8_t> into) override;

 private:
  void ReadHeader();
  void ReadSizes(BytesView extra, std::uint64_t size);
  std::size_t Unpack(std::span<std::uint8_t> into);
  std::size_t Copy(std::span<std::uint8_t> into);
  void EndEntry();
  void PassOver();

  void Fill();  // so that there is at least a byte
  Bytes Take(std::size_t count);
  std::uint64_t TakeNumber(int bytes);
  BytesView Waiting() const { return BytesView(input_).subspan(at_, end_ - at_); }
  void Advance(std::size_t count);

  Stream& source_;
  Bytes input_ = Bytes(1 << 16);
  std::size_t at_ = 0, end_ = 0;  // what of it waits
  bool isCut_ = false;            // the source has failed or ended

  Entry entry_;
  bool isPacked_ = false, isWide_ = false;   // wide: its sizes have 64 bits
  std::optional<std::uint64_t> packedSize_;  // none when it is told behind the data
  std::uint64_t packedRead_ = 0, read_ = 0;
  std::uint32_t crc_ = 0;
  bool isUnpacked_ = false, isAtEnd_ = true, isLast_ = false;
  z_stream unpacker_{};
};

}  // namespace engine
