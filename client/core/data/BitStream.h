#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <utility>

#include "client/core/data/Buffer.h"
#include "engine/core/Math.h"

namespace Hux {

// Writes and reads messages with the same sequence of Serialize calls: a writing stream stores each value, a reading
// stream overwrites it. Eight booleans share a byte, even if other values come between them. Throws std::out_of_range
// if the data ends too early.
class BitStream {
 public:
  explicit BitStream(std::size_t capacity) : BitStream(Buffer(capacity), /*write=*/true) {}        // writes
  explicit BitStream(engine::Bytes data) : BitStream(Buffer(std::move(data)), /*write=*/false) {}  // reads
  BitStream(Buffer buffer, bool write) : _buffer(std::move(buffer)), _bufferStart(_buffer.Length()), _reading(!write) {}

  bool isReading() const { return _reading; }
  bool isWriting() const { return !_reading; }
  bool DataAvailable() const { return _buffer.Length() < _buffer.Capacity(); }

  void Reset();                                // moves to the start, but booleans continue in the byte begun before
  void ResetBoolFlag() { _bitIndex.reset(); }  // the next boolean starts a new byte

  // Writing streams only.
  std::size_t Reserve();  // skips a byte, which Poke fills later, and returns its index
  void Poke(std::size_t index, std::uint8_t data);
  Buffer Slice();  // returns the message written since the last Slice

  void Serialize(bool& value);
  void Serialize(std::uint8_t& value);
  void Serialize(std::uint16_t& value) { SerializeNumber(value, &Buffer::ReadUInt16LE, &Buffer::WriteUInt16LE); }
  void Serialize(std::int16_t& value) { SerializeNumber(value, &Buffer::ReadInt16LE, &Buffer::WriteInt16LE); }
  void Serialize(std::uint32_t& value) { SerializeNumber(value, &Buffer::ReadUInt32LE, &Buffer::WriteUInt32LE); }
  void Serialize(std::int32_t& value) { SerializeNumber(value, &Buffer::ReadInt32LE, &Buffer::WriteInt32LE); }
  void Serialize(std::uint64_t& value) { SerializeNumber(value, &Buffer::ReadUInt64LE, &Buffer::WriteUInt64LE); }
  void Serialize(std::int64_t& value) { SerializeNumber(value, &Buffer::ReadInt64LE, &Buffer::WriteInt64LE); }
  void Serialize(float& value) { SerializeNumber(value, &Buffer::ReadFloatLE, &Buffer::WriteFloatLE); }
  void Serialize(double& value) { SerializeNumber(value, &Buffer::ReadDoubleLE, &Buffer::WriteDoubleLE); }
  void Serialize(std::string& value);
  void Serialize(engine::Bytes& value);  // up to 65534 bytes
  void Serialize(Buffer& value);         // when reading, makes `value` a view of the stream's memory
  void Serialize(engine::Vector2& value);
  void Serialize(engine::Vector3& value);
  void Serialize(engine::Vector4& value);
  void Serialize(engine::Quaternion& value);     // as Euler angles
  void SerializeFixed8(float& value, int bits);  // see Fixed
  void SerializeFixed16(float& value, int bits);
  void SerializeUInt24(std::uint32_t& value);  // big-endian, unlike all other values

 private:
  template <class T>
  void SerializeNumber(T& value, T (Buffer::*read)(), void (Buffer::*write)(T)) {
    if (_reading) {
      value = (_buffer.*read)();
    } else {
      (_buffer.*write)(value);
    }
  }
  void WriteByteArray(engine::BytesView bytes);
  std::size_t ReadByteArrayLength();

  Buffer _buffer;
  std::size_t _bufferStart;
  std::optional<std::size_t> _bitIndex;  // index of the byte that takes the next boolean
  int _bitShift = 0;
  bool _reading;
};

}  // namespace Hux
