#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/Bytes.h"

namespace Hux {

class Hmac;

// A view of bytes with one cursor, for both writing and reading. It never grows: access beyond its end throws
// std::out_of_range. Views made from it share its bytes, so only one thread at a time may use any of them.
class Buffer {
 public:
  explicit Buffer(std::size_t capacity) : Buffer(engine::Bytes(capacity), /*setLength=*/false) {}
  explicit Buffer(engine::Bytes bytes, bool setLength = false);  // setLength puts the cursor at the end

  std::size_t Length() const { return _length; }  // the cursor: number of bytes written, or position of the next read
  std::size_t Capacity() const { return _capacity; }
  void Reset() { _length = 0; }

  std::uint8_t operator[](std::size_t index) const { return const_cast<Buffer&>(*this)[index]; }
  std::uint8_t& operator[](std::size_t index);

  void WriteByte(std::uint8_t value) { (*this)[_length++] = value; }  // the cursor moves even if there is no room
  std::uint8_t ReadByte() { return ReadBytes(1)[0]; }
  void WriteBytes(engine::BytesView bytes);
  std::span<std::uint8_t> ReadBytes(std::size_t count);  // points into the buffer; valid while any view of it exists
  void WriteBuffer(const Buffer& other);                 // appends the written part of `other`
  void WriteString(std::string_view value);              // adds a null terminator; throws if `value` contains a null
  std::string ReadString();                              // reads up to a null terminator, or the end of the view

  Buffer Slice(std::size_t start, std::size_t end, bool setLength) const;
  Buffer Slice(std::size_t start = 0) const { return Slice(start, _length, /*setLength=*/true); }
  Buffer Clone() const { return Slice(0, _length, /*setLength=*/false); }  // a view of the written bytes, for reading
  Buffer Remaining() const { return Slice(_length, _capacity, /*setLength=*/false); }
  std::span<std::uint8_t> ToArraySegment(bool all) const;  // the whole view if `all`, otherwise the written bytes

  // Digest, ToHexString and Sign use the bytes written so far.
  std::int32_t Digest() const;
  std::string ToHexString() const;
  void Sign(Hmac& hmac);  // appends the signature
  // Returns whether the view ends with the signature of all bytes before it. If so, cuts the signature off.
  bool Verify(Hmac& hmac);

  std::string ToString() const;

  void WriteUInt16LE(std::uint16_t value) { Write<std::endian::little>(value); }
  void WriteUInt16BE(std::uint16_t value) { Write<std::endian::big>(value); }
  void WriteInt16LE(std::int16_t value) { Write<std::endian::little>(value); }
  void WriteInt16BE(std::int16_t value) { Write<std::endian::big>(value); }
  void WriteUInt32LE(std::uint32_t value) { Write<std::endian::little>(value); }
  void WriteUInt32BE(std::uint32_t value) { Write<std::endian::big>(value); }
  void WriteInt32LE(std::int32_t value) { Write<std::endian::little>(value); }
  void WriteInt32BE(std::int32_t value) { Write<std::endian::big>(value); }
  void WriteUInt64LE(std::uint64_t value) { Write<std::endian::little>(value); }
  void WriteUInt64BE(std::uint64_t value) { Write<std::endian::big>(value); }
  void WriteInt64LE(std::int64_t value) { Write<std::endian::little>(value); }
  void WriteInt64BE(std::int64_t value) { Write<std::endian::big>(value); }
  void WriteFloatLE(float value) { Write<std::endian::little>(value); }
  void WriteFloatBE(float value) { Write<std::endian::big>(value); }
  void WriteDoubleLE(double value) { Write<std::endian::little>(value); }
  void WriteDoubleBE(double value) { Write<std::endian::big>(value); }

  std::uint16_t ReadUInt16LE() { return Read<std::endian::little, std::uint16_t>(); }
  std::uint16_t ReadUInt16BE() { return Read<std::endian::big, std::uint16_t>(); }
  std::int16_t ReadInt16LE() { return Read<std::endian::little, std::int16_t>(); }
  std::int16_t ReadInt16BE() { return Read<std::endian::big, std::int16_t>(); }
  std::uint32_t ReadUInt32LE() { return Read<std::endian::little, std::uint32_t>(); }
  std::uint32_t ReadUInt32BE() { return Read<std::endian::big, std::uint32_t>(); }
  std::int32_t ReadInt32LE() { return Read<std::endian::little, std::int32_t>(); }
  std::int32_t ReadInt32BE() { return Read<std::endian::big, std::int32_t>(); }
  std::uint64_t ReadUInt64LE() { return Read<std::endian::little, std::uint64_t>(); }
  std::uint64_t ReadUInt64BE() { return Read<std::endian::big, std::uint64_t>(); }
  std::int64_t ReadInt64LE() { return Read<std::endian::little, std::int64_t>(); }
  std::int64_t ReadInt64BE() { return Read<std::endian::big, std::int64_t>(); }
  float ReadFloatLE() { return Read<std::endian::little, float>(); }
  float ReadFloatBE() { return Read<std::endian::big, float>(); }
  double ReadDoubleLE() { return Read<std::endian::little, double>(); }
  double ReadDoubleBE() { return Read<std::endian::big, double>(); }

 private:
  Buffer() = default;
  template <std::endian Order, class Number>
  void Write(Number value);
  template <std::endian Order, class Number>
  Number Read();

  std::shared_ptr<engine::Bytes> _buffer;
  std::size_t _offset = 0;
  std::size_t _capacity = 0;
  std::size_t _length = 0;
};

template <std::endian Order, class Number>
void Buffer::Write(Number value) {
  auto bytes = std::bit_cast<std::array<std::uint8_t, sizeof value>>(value);
  if constexpr (Order != std::endian::native) std::reverse(bytes.begin(), bytes.end());
  WriteBytes(bytes);
}

template <std::endian Order, class Number>
Number Buffer::Read() {
  std::array<std::uint8_t, sizeof(Number)> bytes;
  std::copy_n(ReadBytes(sizeof(Number)).begin(), sizeof(Number), bytes.begin());
  if constexpr (Order != std::endian::native) std::reverse(bytes.begin(), bytes.end());
  return std::bit_cast<Number>(bytes);
}

}  // namespace Hux
