#pragma once

#include "client/sdk/hub/net/TcpReader.h"
#include "engine/core/Stream.h"

namespace Hux::Net {

// The body of an answer, as it comes.
class BaseResponseStream : public engine::Stream {
 public:
  explicit BaseResponseStream(TcpReader reader) : reader_(reader) {}
  virtual bool IsAtEnd() const = 0;

 protected:
  std::size_t Receive(std::span<std::uint8_t> into);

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

// In pieces, each with its length before it.
class ResponseStreamChunked : public BaseResponseStream {
 public:
  using BaseResponseStream::BaseResponseStream;
  std::size_t Read(std::span<std::uint8_t> into) override;
  bool IsAtEnd() const override { return _lastChunk; }

 private:
  void BeginChunk();

  std::size_t _currentChunk = 0;  // what is left of it
  bool _lastChunk = false;
};

}  // namespace Hux::Net
