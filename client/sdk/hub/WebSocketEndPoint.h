#pragma once

#include <string>

#include "client/core/runtime/Deferred.h"
#include "client/sdk/hub/HttpEndPoint.h"
#include "client/sdk/hub/net/TalkWebSocket.h"

namespace Hux::Zentro {

// An endpoint with the URL of a WebSocket. Requests go to the same server over HTTP, and only RPC uses the socket.
class WebSocketEndPoint : public HttpEndPoint {
 public:
  WebSocketEndPoint(const std::string& url, EndPointOptions options);
  ~WebSocketEndPoint() override;

  void RPC(const std::string& name, const Json& args, RPCCallback callback) override;

 protected:
  void Update() override;

 private:
  void ConnectIfNeeded();
  void ReconnectLater();

  const Uri _wsUrl;
  Deferred _deferred{8};  // calls from the socket's thread
  Coroutines::Handle _reconnecting;
  Net::TalkWebSocket _socket;
};

}  // namespace Hux::Zentro
