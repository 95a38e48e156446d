/*
 * Encodes and decodes messages through one Buffer, whose cursor is the write or read position. The
 * same call stores or loads a value depending on `_reading`, and nothing in the data names the
 * fields, so both sides must make the same calls in the same order. Booleans go into a byte that
 * is remembered by its index, while other values continue at the cursor.
 */
#include "client/core/data/BitStream.h"

#include <fmt/format.h>

#include <stdexcept>

#include "client/core/data/Fixed.h"

namespace Hux {
namespace {

// A byte array begins with its length in one byte. If that byte has this value, the next two bytes hold the length.
constexpr std::uint8_t kLengthFollows = 255;

}  // namespace

void BitStream::Reset() {
  _buffer.Reset();
  _bufferStart = 0;
}

// The index counts from the start of the stream's buffer, not of the current message: after a
// Slice at length 5, it is 5.
std::size_t BitStream::Reserve() {
  if (_reading) throw std::logic_error("Can't reserve space while reading");
  _buffer.WriteByte(0);
  return _buffer.Length() - 1;
}

void BitStream::Poke(std::size_t index, std::uint8_t data) {
  if (_reading) throw std::logic_error("Can't poke while reading");
  _buffer[index] = data;
}

// The message shares the stream's memory, so a later Poke into its range changes it too.
Buffer BitStream::Slice() {
  if (_reading) throw std::logic_error("Can't slice while reading");
  Buffer message = _buffer.Slice(_bufferStart);
  _bufferStart = _buffer.Length();
  return message;
}

void BitStream::Serialize(bool& value) {
  if (!_bitIndex) {
    // Taken before the read or write below, which moves the cursor past this byte.
    const std::size_t index = _buffer.Length();
    if (_reading) {
      _buffer.ReadByte();
    } else {
      _buffer.WriteByte(0);
    }
    _bitIndex = index;
    _bitShift = 0;
  }
  std::uint8_t& byte = _buffer[*_bitIndex];
  if (_reading) {
    value = byte >> _bitShift & 1;
  } else if (value) {
    // A false needs no write, because the byte began as 0. Bits fill from the lowest: true, false,
    // true gives 0b101.
    byte |= static_cast<std::uint8_t>(1 << _bitShift);
  }
  if (++_bitShift == 8) ResetBoolFlag();
}

void BitStream::Serialize(std::uint8_t& value) { SerializeNumber(value, &Buffer::ReadByte, &Buffer::WriteByte); }

void BitStream::Serialize(std::string& value) {
  if (_reading) {
    value = _buffer.ReadString();
  } else {
    _buffer.WriteString(value);
  }
}

// Checks the size before writing, so a rejected array leaves the stream as it was. A size of 254
// is stored as FE, 300 as FF 2C 01.
void BitStream::WriteByteArray(engine::BytesView bytes) {
  if (bytes.size() >= 65535)
    throw std::invalid_argument(fmt::format("Byte array too large for bitstream {}", bytes.size()));
  // Includes 255 itself, which as a single byte would be read as the marker.
  if (bytes.size() >= kLengthFollows) {
    _buffer.WriteByte(kLengthFollows);
    _buffer.WriteUInt16LE(static_cast<std::uint16_t>(bytes.size()));
  } else {
    _buffer.WriteByte(static_cast<std::uint8_t>(bytes.size()));
  }
  _buffer.WriteBytes(bytes);
}

std::size_t BitStream::ReadByteArrayLength() {
  const std::uint8_t length = _buffer.ReadByte();
  return length == kLengthFollows ? _buffer.ReadUInt16LE() : length;
}

void BitStream::Serialize(engine::Bytes& value) {
  if (!_reading) return WriteByteArray(value);
  const auto bytes = _buffer.ReadBytes(ReadByteArrayLength());
  value.assign(bytes.begin(), bytes.end());
}

// Writes just the bytes before the cursor of `value`, so a Buffer with its cursor at 0 is stored
// as empty.
void BitStream::Serialize(Buffer& value) {
  if (!_reading) return WriteByteArray(value.ToArraySegment(false));
  const std::size_t length = ReadByteArrayLength();
  _buffer.ReadBytes(length);
  // ReadBytes has checked the range and moved the cursor, so the array is the last `length` bytes
  // passed. The cursor of `value` starts at 0, ready for reading.
  value = _buffer.Slice(_buffer.Length() - length, _buffer.Length(), /*setLength=*/false);
}

void BitStream::Serialize(engine::Vector2& value) {
  for (int i = 0; i < value.length(); ++i) Serialize(value[i]);
}
void BitStream::Serialize(engine::Vector3& value) {
  for (int i = 0; i < value.length(); ++i) Serialize(value[i]);
}
void BitStream::Serialize(engine::Vector4& value) {
  for (int i = 0; i < value.length(); ++i) Serialize(value[i]);
}

void BitStream::Serialize(engine::Quaternion& value) {
  // Takes three floats instead of four, but the conversion can round, so the value read may differ
  // slightly.
  engine::Vector3 angles = _reading ? engine::Vector3() : engine::ToEuler(value);
  Serialize(angles);
  if (_reading) value = engine::FromEuler(angles);
}

// `bits` is not stored, so the reader must pass the same number as the writer.
void BitStream::SerializeFixed8(float& value, int bits) {
  std::uint8_t fixed = _reading ? 0 : Fixed::ToFixed8(value, bits);
  Serialize(fixed);
  if (_reading) value = Fixed::FromFixed8(fixed, bits);
}

void BitStream::SerializeFixed16(float& value, int bits) {
  std::int16_t fixed = _reading ? 0 : Fixed::ToFixed16(value, bits);
  Serialize(fixed);
  if (_reading) value = Fixed::FromFixed16(fixed, bits);
}

void BitStream::SerializeUInt24(std::uint32_t& value) {
  if (_reading) {
    const auto bytes = _buffer.ReadBytes(3);
    value = static_cast<std::uint32_t>(bytes[0] << 16 | bytes[1] << 8 | bytes[2]);
    return;
  }
  if (value > 0xFFFFFF) throw std::invalid_argument("uint too big to store in 24-bits");
  const std::uint8_t bytes[] = {static_cast<std::uint8_t>(value >> 16), static_cast<std::uint8_t>(value >> 8),
                                static_cast<std::uint8_t>(value)};
  _buffer.WriteBytes(bytes);
}

}  // namespace Hux
