#pragma once

#include <zlib.h>

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>

#include "engine/core/Stream.h"

namespace engine {

// Reads the entries of a zip archive one after the other while the archive is still arriving. It is never in memory as
// a whole. If an entry is broken, Read throws, and later entries may still be good; if the archive is broken, Next
// throws.
//
//   ZipStream zip(download);
//   while (const ZipStream::Entry* entry = zip.Next()) {
//     while (const std::size_t count = zip.Read(part)) ...
//   }
class ZipStream : public Stream {
 public:
  struct Entry {
    std::string name;  // as stated in the archive: check it before using it as a path
    // Size and checksum of the uncompressed data. If the archive stores them after the data, they are set only once the
    // data has been read.
    std::optional<std::uint64_t> size;
    std::optional<std::uint32_t> crc;
  };

  explicit ZipStream(Stream& source);  // `source` must outlive it
  ~ZipStream() override;
  ZipStream(const ZipStream&) = delete;
  ZipStream& operator=(const ZipStream&) = delete;

  const Entry* Next();  // moves to the next entry, past unread data of this one; returns null after the last one
  // Reads data of the current entry. Returns 0 only once all of it was read and had the right size and checksum.
  std::size_t Read(std::span<std::uint8_t> into) override;

 private:
  void ReadHeader();
  void ReadSizes(BytesView extra, std::uint64_t size);
  std::size_t Inflate(std::span<std::uint8_t> into);
  std::size_t Copy(std::span<std::uint8_t> into);
  void EndEntry();
  void SkipRest();

  void FillInput();  // reads from the source until there is unused input
  Bytes ReadBytes(std::size_t count);
  std::uint64_t ReadNumber(int bytes);
  BytesView UnusedInput() const { return BytesView(input_).subspan(inputStart_, inputEnd_ - inputStart_); }
  void Advance(std::size_t count);

  Stream& source_;
  Bytes input_ = Bytes(1 << 16);
  std::size_t inputStart_ = 0, inputEnd_ = 0;  // range of input_ that was not used yet
  bool hasSourceEnded_ = false;                // the source has failed or ended

  Entry entry_;
  bool isCompressed_ = false, has64BitSizes_ = false;
  std::optional<std::uint64_t> compressedSize_;  // empty if the size follows the data
  std::uint64_t compressedRead_ = 0, read_ = 0;
  std::uint32_t crc_ = 0;
  bool isInflated_ = false;  // the compressed data has ended
  bool isAtEnd_ = true;      // nothing is left to read of the entry
  bool hasEnded_ = false;    // the archive has no more entries
  z_stream inflater_{};
};

}  // namespace engine
