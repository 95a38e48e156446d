/*
 * Speaks the server's side of the WebSocket protocol on a connection taken over from HTTP. Accept
 * answers the handshake, NextMessage assembles messages from the frames that NextFrame reads, and
 * Send writes a message as one or more frames. Writes share a mutex, because NextMessage also
 * writes when it answers a ping or close. Reading takes no lock, so only one thread may read at a
 * time.
 */
#include "standins/backend/ServerWebSocket.h"

#include "client/core/data/Digest.h"
#include "client/core/data/Encoding.h"
#include "engine/core/Find.h"

namespace standins {
namespace {

// Both flags are the top bit, but of different bytes: kFinal of the first one in a frame, kMasked
// of the second.
constexpr int kFinal = 0x80, kMasked = 0x80;
constexpr int kContinuation = 0, kText = 1, kClose = 8, kPing = 9, kPong = 10;
constexpr std::size_t kMaxMessageBytes = 64 << 10;  // clients send only short messages

// Writes the highest byte first: 300 in two bytes becomes 0x01 0x2C.
void AppendNumber(std::string& bytes, std::uint64_t number, int size) {
  while (size-- > 0) bytes += static_cast<char>(number >> (8 * size));
}

void AppendFrame(std::string& bytes, int code, std::string_view payload) {
  bytes += static_cast<char>(code);
  const std::size_t size = payload.size();
  // Sizes up to 125 fit into the second byte itself. There, 126 announces two more bytes with the
  // size and 127 announces eight, so a payload of 300 bytes starts with 126, 0x01, 0x2C.
  const std::size_t more = size < 126 ? 0 : size < 65536 ? 2 : 8;
  bytes += static_cast<char>(more == 0 ? size : more == 2 ? 126 : 127);
  AppendNumber(bytes, size, static_cast<int>(more));
  bytes += payload;
}

std::uint64_t ReadNumber(std::string_view bytes) {
  std::uint64_t number = 0;
  // The cast matters where char is signed, as bytes from 0x80 would otherwise set all higher bits.
  for (const char byte : bytes) number = number << 8 | static_cast<std::uint8_t>(byte);
  return number;
}

}  // namespace

std::optional<ServerWebSocket> ServerWebSocket::Accept(const HttpRequest& request, HttpResponse& response,
                                                       std::string_view protocol) {
  const std::string* key = engine::FindByKey(request.headers, "sec-websocket-key");
  if (!key) {
    response.Send(400, "");
    return {};
  }
  const std::string text = *key + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";  // fixed by RFC 6455
  const std::string accept = Hux::Encoding::ToBase64String(Hux::Digest::Sha1().Hash(engine::AsBytes(text)));
  HttpResponse::Headers headers = {
      {"Connection", "Upgrade"}, {"Upgrade", "websocket"}, {"Sec-WebSocket-Accept", accept}};
  if (!protocol.empty()) headers.emplace_back("Sec-WebSocket-Protocol", protocol);
  return ServerWebSocket(response.SwitchProtocol(headers));
}

// An empty result means that the connection is finished, whether it was closed, lost, or ended by
// a frame that breaks the rules.
std::optional<std::string> ServerWebSocket::NextMessage() {
  std::string message;
  while (std::optional<Frame> frame = NextFrame()) {
    const int kind = frame->code & 0x0f;
    // Control frames may arrive between the fragments of a message, so they are handled without
    // touching `message`. A ping is answered with its own payload, a close is echoed before the
    // end, and a pong needs no answer.
    if (kind >= kClose) {
      std::string response;
      if (kind != kPong) AppendFrame(response, kFinal | (kind == kPing ? kPong : kClose), frame->payload);
      if (kind == kClose || !Write(response)) return {};
      continue;
    }
    message += frame->payload;
    // NextFrame limits single frames only, so without this check a message of many fragments could
    // grow without bound.
    if (message.size() > kMaxMessageBytes) return {};
    if (frame->code & kFinal) return message;
  }
  return {};
}

std::optional<ServerWebSocket::Frame> ServerWebSocket::NextFrame() {
  std::string& received = peer_.received;
  // The first two bytes tell how long the rest of the head is. A payload of 5 bytes has a head of
  // 6, with the mask in its last four bytes, so 11 bytes are needed in all.
  if (!Receive(2)) return {};
  const std::uint8_t code = received[0], second = received[1];
  const int more = (second & 0x7f) == 126 ? 2 : (second & 0x7f) == 127 ? 8 : 0;
  const std::size_t head = 2 + more + 4;
  if (!(second & kMasked) || !Receive(head)) return {};  // clients must mask their frames
  const std::uint64_t length = more ? ReadNumber(std::string_view(received).substr(2, more)) : second & 0x7f;
  // The length is checked before it is added to `head`, so a huge announced value can neither
  // overflow the sum nor fill the memory.
  if (length > kMaxMessageBytes || !Receive(head + length)) return {};
  Frame frame{code, received.substr(head, length)};
  for (std::size_t i = 0; i < length; ++i) frame.payload[i] ^= received[head - 4 + i % 4];
  // Bytes after this frame may already belong to the next one and stay in the buffer.
  received.erase(0, head + length);
  return frame;
}

bool ServerWebSocket::Receive(std::size_t size) {
  while (peer_.received.size() < size) {
    if (!peer_.Receive()) return false;
  }
  return true;
}

bool ServerWebSocket::Write(std::string_view bytes) {
  const std::lock_guard lock(*mutex_);
  try {
    peer_.Write(engine::AsBytes(bytes));
    return true;
  } catch (const Peer::Gone&) {
    return false;
  }
}

// Needs at least one fragment. One fragment gives a single final text frame; three give a text
// frame, a continuation and a final continuation. All go out in one Write, so no other frame can
// come between them.
bool ServerWebSocket::Send(std::initializer_list<std::string_view> fragments) {
  std::string bytes;
  const auto* const last = fragments.end() - 1;
  for (const auto* fragment = fragments.begin(); fragment <= last; ++fragment) {
    AppendFrame(bytes, (fragment == fragments.begin() ? kText : kContinuation) | (fragment == last ? kFinal : 0),
                *fragment);
  }
  return Write(bytes);
}

}  // namespace standins
