#pragma once

#include <cstddef>
#include <initializer_list>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>

#include "standins/backend/HttpServer.h"

namespace standins {

// The server's side of a WebSocket. Only one thread may receive; any thread may send or close.
class ServerWebSocket {
 public:
  // Accepts a client's request for a WebSocket. Answers an invalid request with an error, and returns nothing.
  static std::optional<ServerWebSocket> Accept(const HttpRequest& request, HttpResponse& response,
                                               std::string_view protocol = {});  // the subprotocol, if any

  std::optional<std::string> NextMessage();  // returns the next whole message, or nothing if the connection has ended
  // Sends one message in these fragments. Returns false if the client has left.
  bool Send(std::initializer_list<std::string_view> fragments);
  void Close() { peer_.Close(); }

 private:
  struct Frame {
    int code;  // opcode; the highest bit marks the last frame of a message
    std::string payload;
  };
  explicit ServerWebSocket(Peer& peer) : peer_(peer) {}
  std::optional<Frame> NextFrame();
  bool Receive(std::size_t size);  // waits until this many bytes are available; false if the connection has ended
  bool Write(std::string_view bytes);

  Peer& peer_;
  std::unique_ptr<std::mutex> mutex_ = std::make_unique<std::mutex>();  // keeps messages of several threads from mixing
};

}  // namespace standins
