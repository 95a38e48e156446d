/*
 * Calls the base stream first, so that bytes are signed only after they were really read or
 * written.
 */
#include "client/core/data/HmacStream.h"

namespace Hux {

std::size_t HmacStream::Read(std::span<std::uint8_t> into) {
  const std::size_t count = _baseStream.Read(into);
  _hmac.Update(into.first(count));
  return count;
}

void HmacStream::Write(engine::BytesView bytes) {
  _baseStream.Write(bytes);
  _hmac.Update(bytes);
}

}  // namespace Hux
