#pragma once

#include <atomic>
#include <functional>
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

// A WebSocket that connects as often as its owner wants. Each connection has a thread of its own, on which the
// callbacks run; set those before the first one. Every method may be called on any thread. A lost connection is
// reported, never renewed. It must not be destroyed on one of its threads, which would wait for itself.
class WebSocket {
 public:
  using Frames = std::vector<WebSocketFrame>;

  // After half the time-out without a word from the server, it hears a ping. In milliseconds; 0: never.
  WebSocket(std::string_view label, int pingTimeout);
  virtual ~WebSocket();  // a class derived from this one ends its connections first, with Dispose
  WebSocket(const WebSocket&) = delete;
  WebSocket& operator=(const WebSocket&) = delete;

  Action<> OnConnect;
  Action<> OnClose;                      // after every connection, however it ended
  Action<const std::string&> OnError;    // what ended it. Without anybody to hear, it is logged
  Action<const std::string&> OnMessage;  // a text in one piece
  Action<engine::BytesView> OnData;      // bytes in one piece
  Action<const Frames&> OnFrames;        // in place of these two: all pieces of a message

  // In place of a connection that there is.
  void ConnectAsync(const Uri& url, const std::string& protocol);
  virtual void Reset();    // ends the connection
  virtual void Dispose();  // and waits until its threads have ended, unless this is one of them

  // Queues one. False, and it is dropped, when there is no connection nor one on its way.
  bool SendUTF8(std::string_view text);
  bool SendBinary(engine::BytesView bytes);
  bool SendBinary(const Buffer& buffer);  // what was written to it
  bool QueueFrame(WebSocketFrame frame);  // as it is, such as a piece of a message

  WebSocketState State() const;
  int Ping() const;               // how long the server last took to answer one, in milliseconds
  int TimeSinceLastPing() const;  // or since the server last said anything, in milliseconds
  int BytesPerSecond() const;     // that came in the last second
  std::atomic<int> PingTimeout;
  std::atomic<int> ActivityTimeout = 0;  // after so many milliseconds without a message the connection ends; 0: never

  // Hears how connections get on. It is set before the first one.
  static inline Action<const std::string&> sRemoteLogger;

 protected:
  // What OnMessage, OnData and OnFrames throw ends the connection. This one says, word for word, what OnError hears.
  struct ConnectionEnded : std::runtime_error {
    using std::runtime_error::runtime_error;
  };

  // Queues texts on the connection there is now, and on no later one. It may outlive this object.
  Action<std::string_view> Sender() const;

  virtual void Error(const std::string& text);  // ended the connection
  virtual void DidClose();                      // however it ended

 private:
  class Impl;
  struct Running {
    std::shared_ptr<Impl> impl;
    std::thread thread;
  };

  std::shared_ptr<Impl> Current() const;
  bool IsActive(const Impl& impl) const { return Current().get() == &impl; }
  bool Forget(const Impl& impl);  // false when it was no longer the one that is wanted

  const std::string label_;
  std::recursive_mutex endMutex_;  // held while the end of one connection is told, so that no other begins meanwhile
  mutable std::mutex mutex_;
  std::shared_ptr<Impl> impl_;    // null while nobody wants a connection
  std::vector<Running> running_;  // it, and those that have yet to end
};

}  // namespace Hux::Net
