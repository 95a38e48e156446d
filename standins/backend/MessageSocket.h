#pragma once

#include <initializer_list>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>

#include "standins/backend/HttpServer.h"

namespace standins {

// The server's side of a WebSocket. One thread hears what comes; any may send or close.
class MessageSocket {
 public:
  // Answers the request of a client that wants one. None when it asks in the wrong way, which it has been told.
  static std::optional<MessageSocket> Accept(const HttpRequest& request, HttpAnswer& answer,
                                             std::string_view protocol = {});  // that is spoken here

  std::optional<std::string> Next();  // the next whole message; none when the connection has ended
  // One message in as many fragments. False when the client has gone.
  bool Send(std::initializer_list<std::string_view> fragments);
  void Close() { peer_.Close(); }

 private:
  struct Frame {
    int code;  // its kind, and in the highest bit whether the message ends with it
    std::string payload;
  };
  explicit MessageSocket(Peer& peer) : peer_(peer) {}
  std::optional<Frame> NextFrame();
  bool Receive(std::size_t size);  // so much of what follows
  bool Write(std::string_view bytes);

  Peer& peer_;
  std::unique_ptr<std::mutex> mutex_ = std::make_unique<std::mutex>();  // a message goes out whole
};

}  // namespace standins
