#pragma once

#include <map>
#include <mutex>
#include <string>

#include "client/core/runtime/Deferred.h"
#include "client/sdk/hub/net/WebSocket.h"
#include "engine/core/Json.h"

namespace Hux::Net {

// Calls procedures of a server, and handles its calls, over a WebSocket. Messages are lists of four: the type, the
// number of the call, and either the procedure and its arguments or an error and the result. Callbacks run on the
// socket's thread, or within RPC if there is no connection.
class TalkWebSocket : public WebSocket {
 public:
  using Json = engine::Json;
  // An error or "", and the result.
  using Respond = Action<const std::string&, const Json&>;

  TalkWebSocket();
  ~TalkWebSocket() override { TalkWebSocket::Dispose(); }

  // The callback runs once, even if the connection ends first, but not after Reset or Dispose.
  void RPC(const std::string& name, const Json& args, Respond callback);
  // The callback runs where `replies` are dispatched, and is also released there.
  void RPC(const std::string& name, const Json& args, Respond callback, Deferred& replies);
  // Handles calls from the server. It may respond later, and on any thread. If the connection has ended by then, the
  // response is dropped.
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
  Callbacks _callbacks;  // by the numbers of pending calls
};

}  // namespace Hux::Net
