#pragma once

#include <cstddef>
#include <cstdint>

#include "engine/core/Bytes.h"

namespace Hux::Net {

class TcpReader;

enum class WebSocketOpCode : std::int32_t {
  Continuation = 0,
  Text = 1,
  Binary = 2,
  Control = 8,  // a bit that only Close, Ping and Pong have
  Close = 8,
  Ping = 9,
  Pong = 10,
};

// A message, or a piece of one.
struct WebSocketFrame {
  static constexpr std::size_t kMaxBytes = 16 << 20;

  bool fin = true;  // whether the message ends with this frame
  WebSocketOpCode opcode = WebSocketOpCode::Text;
  engine::Bytes payload = {};

  bool IsControl() const {
    return (static_cast<std::int32_t>(opcode) & static_cast<std::int32_t>(WebSocketOpCode::Control)) != 0;
  }
  // Reads a frame from a server. Throws IOError if it is invalid or too long.
  static WebSocketFrame Read(TcpReader reader);
  engine::Bytes ToBytes() const;  // returns the frame as a client sends it, masked
};

}  // namespace Hux::Net
