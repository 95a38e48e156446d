/*
 * Translates between frames and the bytes of the WebSocket protocol: Read decodes what a server
 * sends, and ToBytes encodes what a client sends. The second byte holds a mask bit and a length up
 * to 125, or the code 126 or 127, which announces 2 or 8 more bytes with the actual length. Read
 * checks the lengths before it reserves memory for the payload.
 */
#include "client/sdk/hub/net/WebSocketFrame.h"

#include "client/core/data/Crypto.h"
#include "client/sdk/hub/net/NetLog.h"
#include "client/sdk/hub/net/TcpReader.h"

namespace Hux::Net {
namespace {

constexpr std::uint8_t kFin = 0x80, kMasked = 0x80, kOpCode = 0x0F, kLengthMask = 0x7F;
constexpr std::size_t kMaxControlPayload = 125;

// The first byte is the most significant: 01 02 gives 258. `size` may be at most 8.
std::uint64_t ReadNumber(TcpReader& reader, std::size_t size) {
  std::uint8_t bytes[8];
  reader.ReadExactly({bytes, size});
  std::uint64_t number = 0;
  for (std::size_t i = 0; i < size; ++i) number = number << 8 | bytes[i];
  return number;
}

// Also starts with the most significant byte: 32766 in two bytes becomes 7F FE.
void AppendNumber(engine::Bytes& bytes, std::uint64_t number, int size) {
  while (size-- > 0) bytes.push_back(static_cast<std::uint8_t>(number >> (8 * size)));
}

}  // namespace

WebSocketFrame WebSocketFrame::Read(TcpReader reader) {
  std::uint8_t head[2];
  reader.ReadExactly(head);
  WebSocketFrame frame{.fin = (head[0] & kFin) != 0, .opcode = static_cast<WebSocketOpCode>(head[0] & kOpCode)};
  std::uint64_t length = head[1] & kLengthMask;
  // Comes before the longer lengths are read, so the codes 126 and 127 are refused for control
  // frames, too.
  if (frame.IsControl() && length > kMaxControlPayload) {
    constexpr auto kErrorMessage = "Protocol error, control frame not allowed to have payload > 125";
    NetLog::LogError(kErrorMessage);
    throw IOError(kErrorMessage);
  }
  if (length == 126) {
    length = ReadNumber(reader, 2);
  } else if (length == 127) {
    length = ReadNumber(reader, 8);
  }
  if ((head[1] & kMasked) != 0) ReadNumber(reader, 4);  // skips the key; servers do not mask
  // Must precede the resize, or a header alone could demand any amount of memory.
  if (length > kMaxBytes) throw IOError("Protocol error, the frame is too long");
  frame.payload.resize(length);
  reader.ReadExactly(frame.payload);
  return frame;
}

engine::Bytes WebSocketFrame::ToBytes() const {
  constexpr std::size_t kMaxWith16Bits = 32766;  // limit of the servers for 16-bit lengths, although 16 bits allow more
  engine::Bytes bytes = {static_cast<std::uint8_t>((fin ? kFin : 0) | static_cast<std::uint8_t>(opcode))};
  if (payload.size() < 126) {
    bytes.push_back(static_cast<std::uint8_t>(kMasked | payload.size()));
  } else if (payload.size() <= kMaxWith16Bits) {
    bytes.push_back(kMasked | 126);
    AppendNumber(bytes, payload.size(), 2);
  } else {
    bytes.push_back(kMasked | 127);
    AppendNumber(bytes, payload.size(), 8);
  }
  const engine::Bytes mask = Crypto::RandomBytes(4);
  bytes.insert(bytes.end(), mask.begin(), mask.end());
  const std::size_t payloadStart = bytes.size();
  bytes.insert(bytes.end(), payload.begin(), payload.end());
  // The four mask bytes repeat: the payload byte with index 5 is combined with mask[1].
  for (std::size_t i = 0; i < payload.size(); ++i) bytes[payloadStart + i] ^= mask[i % 4];
  return bytes;
}

}  // namespace Hux::Net
