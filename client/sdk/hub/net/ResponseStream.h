#pragma once

#include <cstddef>
#include <cstdint>
#include <span>

#include "client/sdk/hub/net/TcpReader.h"
#include "engine/core/Stream.h"

namespace Hux::Net {

// The body of a response. A read waits until the whole buffer is filled or the body ends.
class BaseResponseStream : public engine::Stream {
 public:
  explicit BaseResponseStream(TcpReader reader) : reader_(reader) {}
  virtual bool IsAtEnd() const = 0;

 protected:
  TcpReader reader_;
};

class ResponseStreamFixed : public BaseResponseStream {
 public:
  ResponseStreamFixed(TcpReader reader, int length)
      : BaseResponseStream(reader), _remaining(static_cast<std::size_t>(length)) {}
  std::size_t Read(std::span<std::uint8_t> into) override;
  bool IsAtEnd() const override { return _remaining == 0; }

 private:
  std::size_t _remaining;
};

// For chunked bodies, in which the length of each chunk precedes it.
class ResponseStreamChunked : public BaseResponseStream {
 public:
  using BaseResponseStream::BaseResponseStream;
  std::size_t Read(std::span<std::uint8_t> into) override;
  bool IsAtEnd() const override { return _lastChunk; }

 private:
  void BeginChunk();

  std::size_t _currentChunk = 0;  // remaining bytes of the chunk
  bool _lastChunk = false;
};

}  // namespace Hux::Net
