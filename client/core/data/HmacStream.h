#pragma once

#include "client/core/data/Hmac.h"
#include "engine/core/Stream.h"

namespace Hux {

// Passes bytes on to another stream, or from it, and signs them on their way. Both must outlive it; closing it leaves
// the other stream open.
class HmacStream : public engine::Stream {
 public:
  HmacStream(Hmac& hmac, engine::Stream& baseStream) : _baseStream(baseStream), _hmac(hmac) {}

  std::size_t Read(std::span<std::uint8_t> into) override;
  void Write(engine::BytesView bytes) override;
  void Flush() override { _baseStream.Flush(); }
  engine::Bytes Final() { return _hmac.Final(); }  // of every byte that passed

 private:
  engine::Stream& _baseStream;
  Hmac& _hmac;
};

}  // namespace Hux
