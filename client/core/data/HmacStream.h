#pragma once

#include <cstddef>
#include <cstdint>
#include <span>

#include "client/core/data/Hmac.h"
#include "engine/core/Stream.h"

namespace Hux {

// Signs all bytes that are read from another stream or written to it. The other stream and `hmac` must outlive this
// one; closing it leaves the other stream open.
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
