/*
 * Reads the body of an HTTP response through a TcpReader. One stream counts down a length known
 * beforehand. The other alternates between parsing chunk headers and copying chunk data, and
 * remembers its place within a chunk from one call to the next.
 */
#include "client/sdk/hub/net/ResponseStream.h"

#include <algorithm>
#include <charconv>

#include "engine/core/Text.h"

namespace Hux::Net {

std::size_t ResponseStreamFixed::Read(std::span<std::uint8_t> into) {
  const auto part = into.first(std::min(into.size(), _remaining));
  reader_.ReadExactly(part);
  _remaining -= part.size();
  return part.size();
}

std::size_t ResponseStreamChunked::Read(std::span<std::uint8_t> into) {
  std::size_t count = 0;
  while (count < into.size()) {
    // A header is read only once more bytes are wanted. So after a read that just fills the
    // buffer, IsAtEnd can still be false although only the final empty chunk is left.
    if (_currentChunk == 0 && !_lastChunk) BeginChunk();
    if (_lastChunk) break;
    const auto part = into.subspan(count, std::min(into.size() - count, _currentChunk));
    reader_.ReadExactly(part);
    count += part.size();
    _currentChunk -= part.size();
    // The line break after the data is not part of the chunk's length, so what is left of this
    // line must be empty.
    if (_currentChunk == 0 && !reader_.ReadLine().empty())
      throw std::runtime_error("A chunk is longer than its header says");
  }
  return count;
}

void ResponseStreamChunked::BeginChunk() {
  const std::string line = reader_.ReadLine();
  const std::string_view digits = engine::Trim(line);
  const char* end = digits.data() + digits.size();
  const auto [read, error] = std::from_chars(digits.data(), end, _currentChunk, 16);
  // The whole line must be a hexadecimal number: "1a" gives 26, but "1g" stops at the g, before
  // the end, and throws.
  if (digits.empty() || read != end || error != std::errc()) {
    throw std::runtime_error("Failed to decoded chunked response, line:" + line);
  }
  if (_currentChunk > 0) return;
  reader_.ReadLines([](const std::string&) {});  // skips the headers after the body
  _lastChunk = true;
}

}  // namespace Hux::Net
