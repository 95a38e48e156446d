#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "client/core/data/Uri.h"
#include "client/core/runtime/Action.h"
#include "client/sdk/hub/net/WebSocketFrame.h"

namespace Hux {
class Buffer;
}

namespace Hux::Net {

enum class WebSocketState : std::int32_t { None = 0, Connecting = 1, Open = 2, CloseSent = 3, CloseReceived = 4 };

// A WebSocket that can connect any number of times. Each connection has its own thread, which runs the callbacks. Set
// the callbacks before the first connection. All methods can be called on any thread. A lost connection is reported,
// but never renewed. Do not destroy this object on one of its threads, which would wait for itself.
class WebSocket {
 public:
  using Frames = std::vector<WebSocketFrame>;

  // `pingTimeout` is in milliseconds: after half of it without data from the server, a ping is sent. 0: no pings.
  WebSocket(std::string_view label, int pingTimeout);
  virtual ~WebSocket();  // derived classes must call Dispose in their destructor
  WebSocket(const WebSocket&) = delete;
  WebSocket& operator=(const WebSocket&) = delete;

  Action<> OnConnect;
  Action<> OnClose;                      // called after every connection, however it ended
  Action<const std::string&> OnError;    // the reason why a connection failed; logged if there is no callback
  Action<const std::string&> OnMessage;  // a text message in a single frame
  Action<engine::BytesView> OnData;      // a binary message in a single frame
  Action<const Frames&> OnFrames;        // all frames of a message; replaces OnMessage and OnData

  // Begins to open a connection, which replaces the current one, if any. The server must prove that it has read `key`,
  // which is random by default.
  void ConnectAsync(const Uri& url, const std::string& protocol, const engine::Bytes& key = {});
  virtual void Reset();    // ends the connection
  virtual void Dispose();  // also waits until all threads of the socket have ended, except the calling one

  // Queue a message. If there is no connection, and none is being opened, they drop the message and return false.
  bool SendUTF8(std::string_view text);
  bool SendBinary(engine::BytesView bytes);
  bool SendBinary(const Buffer& buffer);  // sends what was written to the buffer
  bool QueueFrame(WebSocketFrame frame);  // sent unchanged, for example as a part of a message

  WebSocketState State() const;
  int Ping() const;               // milliseconds that the server took to respond to the last ping
  int TimeSinceLastPing() const;  // milliseconds since the last ping or the last data from the server
  int BytesPerSecond() const;     // received in the last second
  std::atomic<int> PingTimeout;
  std::atomic<int> ActivityTimeout = 0;  // milliseconds without messages until the connection is closed; 0: unlimited

  // Receives log lines about all connections. Set it before the first connection.
  static inline Action<const std::string&> sRemoteLogger;

 protected:
  // Exceptions of OnMessage, OnData and OnFrames end the connection. The text of a ConnectionEnded is passed to OnError
  // unchanged.
  struct ConnectionEnded : std::runtime_error {
    using std::runtime_error::runtime_error;
  };

  // Returns a function that queues text messages on the current connection, never on a later one. It may outlive this
  // object.
  Action<std::string_view> Sender() const;

  virtual void Error(const std::string& text);  // called when an error has ended the connection
  virtual void DidClose();                      // called after every connection, however it ended

 private:
  class Impl;
  struct Running {
    std::shared_ptr<Impl> impl;
    std::thread thread;
  };

  std::shared_ptr<Impl> Current() const;
  bool IsActive(const Impl& impl) const { return Current().get() == &impl; }
  bool ClearIfCurrent(const Impl& impl);  // returns false if it was no longer the current connection

  const std::string label_;
  // Held while the end of a connection is reported, so that no other begins during that time.
  std::recursive_mutex endMutex_;
  mutable std::mutex mutex_;
  std::shared_ptr<Impl> impl_;    // the current connection, or null
  std::vector<Running> running_;  // the current connection, and earlier ones that are still closing
};

}  // namespace Hux::Net
