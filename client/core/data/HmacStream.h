#pragma once

#include <cstddef>
#include <cstdint>
#include <span>

#include "client/core/data/Hmac.h"
#include "engine/core/Stream.h"

namespace Hux {

// Signs all bytes that are read from `baseStream` or written to it. `hmac` and `baseStream` must outlive this stream;
// closing this stream leaves `baseStream` open.
class HmacStream : public engine::Stream {
 public:
  HmacStream(Hmac& hmac, engine::Stream& baseStream) : _baseStream(baseStream), _hmac(hmac) {}

  std::size_t Read(std::span<std::uint8_t> into) override;
  void Write(engine::BytesView bytes) override;
  void Flush() override { _baseStream.Flush(); }
  engine::Bytes Final() { return _hmac.Final(); }  // signature of all bytes so far

 private:
  engine::Stream& _baseStream;
  Hmac& _hmac;
};

}  // namespace Hux
