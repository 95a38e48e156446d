#pragma once

#include <map>
#include <mutex>
#include <string>

#include "client/core/runtime/Deferred.h"
#include "client/sdk/hub/net/WebSocket.h"
#include "engine/core/Json.h"

namespace Hux::Net {

// Calls procedures of a server, and handles its calls, over a WebSocket. A message is a four-element array: its type,
// the call's ID, then procedure and arguments, or error and result. Callbacks run on the socket's thread, or within RPC
// if there is no connection.
class TalkWebSocket : public WebSocket {
 public:
  using Json = engine::Json;
  // Receives an error (empty on success) and the result.
  using Respond = Action<const std::string&, const Json&>;

  TalkWebSocket();
  ~TalkWebSocket() override { TalkWebSocket::Dispose(); }

  // Calls a procedure of the server. The callback runs exactly once, even if the connection ends first, but never after
  // Reset or Dispose.
  void RPC(const std::string& name, const Json& args, Respond callback);
  // Runs and destroys the callback on the thread that dispatches `replies`.
  void RPC(const std::string& name, const Json& args, Respond callback, Deferred& replies);
  // Handles calls from the server. May respond later, and on any thread. The response is dropped if the connection has
  // ended.
  Action<const std::string&, const Json&, const Respond&> OnRPC;

  void Reset() override;
  void Dispose() override;

 protected:
  void Error(const std::string& text) override;
  void DidClose() override;

 private:
  enum Type { TYPE_CALL = 0, TYPE_RESULT = 1, TYPE_ASYNC = 2 };
  using Callbacks = std::map<int, Respond>;

  static std::string Message(Type type, int id, Json second, Json third);
  void Receive(const std::string& text);
  void ReceiveCall(int id, bool wantsAnswer, const Json& name, const Json& args);
  Callbacks TakeCallbacks();
  void FailCallbacks(const std::string& error);

  std::mutex _callbacksMutex;
  int _nextId = 1;
  Callbacks _callbacks;  // of pending calls, by call ID
};

}  // namespace Hux::Net
