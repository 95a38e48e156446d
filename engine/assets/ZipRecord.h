#pragma once

#include <cstddef>
#include <cstdint>

#include "engine/core/Bytes.h"

// The records of a zip archive. Each begins with the number of its kind.
namespace engine::ziprecord {

constexpr std::uint32_t kLocalFileHeader = 0x04034b50;   // followed by the entry's data
constexpr std::uint32_t kDataDescriptor = 0x08074b50;    // follows data whose size was not known in advance
constexpr std::uint32_t kCentralDirectory = 0x02014b50;  // an entry's record in the directory
constexpr std::uint32_t kEndOfCentralDirectory = 0x06054b50;

// Flags of an entry.
constexpr std::uint64_t kIsEncrypted = 1;
constexpr std::uint64_t kSizesFollowData = 8;

// Reads a little-endian number of `count` bytes.
inline std::uint64_t NumberAt(BytesView bytes, std::size_t at, int count) {
  std::uint64_t value = 0;
  while (count-- > 0) value = value << 8 | bytes[at + static_cast<std::size_t>(count)];
  return value;
}

}  // namespace engine::ziprecord
