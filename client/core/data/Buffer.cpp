/*
 * Implements a bounded view of a shared byte vector: `_offset` places the view in the vector, and
 * `_capacity` and `_length` count from there. Reads and writes advance the same `_length`, so
 * written data is read back after Reset or through another view, such as a Clone. Slices share the
 * vector and keep it alive.
 */
#include "client/core/data/Buffer.h"

#include <fmt/format.h>
#include <openssl/crypto.h>

#include <stdexcept>

#include "client/core/data/Encoding.h"
#include "client/core/data/Hash.h"
#include "client/core/data/Hmac.h"

namespace Hux {

using engine::BytesView;

// The size comes from `_buffer`, which is initialized first, because `bytes` has been moved from
// by then.
Buffer::Buffer(engine::Bytes bytes, bool setLength)
    : _buffer(std::make_shared<engine::Bytes>(std::move(bytes))),
      _capacity(_buffer->size()),
      _length(setLength ? _capacity : 0) {}

std::uint8_t& Buffer::operator[](std::size_t index) {
  if (index >= _capacity) throw std::out_of_range("Buffer Overflow");
  return (*_buffer)[_offset + index];
}

void Buffer::WriteBytes(BytesView bytes) {
  // The cursor can lie beyond the end after a failed WriteByte or an unterminated ReadString. With
  // length 5 and capacity 4, the subtraction would wrap to a huge number, so that case is tested
  // first.
  if (_length > _capacity || bytes.size() > _capacity - _length) {
    throw std::out_of_range(
        fmt::format("WriteBytes buffer overflow length: {} count:{} capacity{}", _length, bytes.size(), _capacity));
  }
  std::copy(bytes.begin(), bytes.end(), _buffer->data() + _offset + _length);
  _length += bytes.size();
}

std::span<std::uint8_t> Buffer::ReadBytes(std::size_t count) {
  if (_length > _capacity || count > _capacity - _length) {
    throw std::out_of_range(
        fmt::format("ReadBytes buffer underun length: {} count:{} capacity{}", _length, count, _capacity));
  }
  const std::size_t start = _length;
  _length += count;
  return ToArraySegment(true).subspan(start, count);
}

// Unlike WriteBytes, this can stop halfway: the bytes that fit stay written, and the cursor ends
// one past the capacity.
void Buffer::WriteBuffer(const Buffer& other) {
  for (const std::uint8_t byte : other.ToArraySegment(false)) WriteByte(byte);
}

void Buffer::WriteString(std::string_view value) {
  if (value.find('\0') != std::string_view::npos)
    throw std::invalid_argument("a text with a zero in it cannot be read back");
  WriteBytes(engine::AsBytes(value));
  WriteByte(0);
}

std::string Buffer::ReadString() {
  const BytesView rest = ToArraySegment(true).subspan(std::min(_length, _capacity));
  const auto size = static_cast<std::size_t>(std::find(rest.begin(), rest.end(), 0) - rest.begin());
  // Skips the terminator, and counts one even if the view ended without it: "abc" in a view of 3
  // bytes leaves the cursor at 4.
  _length += size + 1;
  return Encoding::GetString(rest.first(size));
}

// `start` and `end` are relative to this view, so a slice cannot reach outside its parent.
Buffer Buffer::Slice(std::size_t start, std::size_t end, bool setLength) const {
  if (start > end || end > _capacity) throw std::out_of_range("the slice reaches out of the buffer");
  Buffer slice;
  slice._buffer = _buffer;
  slice._offset = _offset + start;
  slice._capacity = end - start;
  slice._length = setLength ? slice._capacity : 0;
  return slice;
}

std::span<std::uint8_t> Buffer::ToArraySegment(bool all) const {
  return {_buffer->data() + _offset, all ? _capacity : std::min(_length, _capacity)};
}

std::int32_t Buffer::Digest() const { return Hash::FNV32(ToArraySegment(false), Hash::HASH_INIT_32); }
std::string Buffer::ToHexString() const { return Encoding::ToHexString(ToArraySegment(false)); }

void Buffer::Sign(Hmac& hmac) { WriteBytes(hmac.Hash(ToArraySegment(false))); }

bool Buffer::Verify(Hmac& hmac) {
  const std::size_t size = hmac.DigestSize();
  if (_capacity < size) return false;
  const BytesView contents = ToArraySegment(true);
  const engine::Bytes mac = hmac.Hash(contents.first(_capacity - size));
  // Takes the same time wherever the first difference is, so timing does not reveal how much of a
  // signature matched.
  if (CRYPTO_memcmp(mac.data(), contents.last(size).data(), size) != 0) return false;
  // Shrinks this view alone; the signature's bytes remain in the shared vector. The cursor is
  // pulled back if it stood among them.
  _capacity -= size;
  _length = std::min(_length, _capacity);
  return true;
}

std::string Buffer::ToString() const {
  return fmt::format("[Buffer: Length={}, Capacity={}, Offset={}]", _length, _capacity, _offset);
}

}  // namespace Hux
