/*
 * Adds a socket for RPC to an HTTP endpoint. Errors and replies from the socket's thread wait in
 * _deferred until Update dispatches them, so Update must keep running for reconnection and
 * callbacks to happen.
 */
#include "client/sdk/hub/WebSocketEndPoint.h"

namespace Hux::Zentro {

// "wss" and "ws" become "https" and "http".
static std::string HttpUrl(const std::string& url) { return "http" + url.substr(2); }

WebSocketEndPoint::WebSocketEndPoint(const std::string& url, EndPointOptions options)
    : HttpEndPoint(HttpUrl(url), std::move(options)), _wsUrl(url) {
  _socket.ActivityTimeout = Options.ActivityTimeout;
  _socket.OnError = [this](const std::string&) { _deferred.Defer([this] { ReconnectLater(); }); };
  if (Options.KeepAlive) ConnectIfNeeded();
}

WebSocketEndPoint::~WebSocketEndPoint() {
  Coroutines::ClearTimeout(_reconnecting);
  _socket.Dispose();
}

void WebSocketEndPoint::ConnectIfNeeded() {
  // A socket in another state is left alone, which makes this cheap to call before each RPC.
  if (_socket.State() == Net::WebSocketState::None) _socket.ConnectAsync(_wsUrl, Options.Protocol);
}

void WebSocketEndPoint::ReconnectLater() {
  // Replaces a timer that is still pending, so two errors in quick succession lead to one attempt.
  Coroutines::ClearTimeout(_reconnecting);
  if (Options.KeepAlive) _reconnecting = Coroutines::SetTimeout([this] { ConnectIfNeeded(); }, 1000);
}

void WebSocketEndPoint::RPC(const std::string& name, const Json& args, RPCCallback callback) {
  ConnectIfNeeded();
  _socket.RPC(name, args, std::move(callback), _deferred);
}

void WebSocketEndPoint::Update() {
  HttpEndPoint::Update();
  _deferred.Dispatch();
}

}  // namespace Hux::Zentro
