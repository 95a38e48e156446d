#pragma once

#include <concepts>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>

#include "client/core/data/JSON.h"
#include "client/core/data/Uri.h"
#include "client/core/runtime/Deferred.h"
#include "client/sdk/hub/net/WebSocket.h"
#include "client/sdk/hub/ProdderMessage.h"
#include "client/sdk/hub/PushAPI.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

namespace Hux::Zentro {

// Keeps the push socket open during a session, and shares it between routes with one handler each. If the connection is
// lost, reconnects after a second, as often as necessary.
class ProdderManager : public SubSystem, public Updatable {
 public:
  // Gets log lines about the state of the socket. Set it before the first session.
  static inline Action<const std::string&> sRemoteLogger;

  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Update() override { _deffered.Dispatch(); }
  void Dispose() override;
  void Async(const std::string& message, const Json& payload) override;

  Action<> OnConnected;     // the socket is open
  Action<> OnDisconnected;  // the connection was lost

  // A handler must outlive its registration, which ends with DeregisterHandler, or when another handler is registered
  // for its route. The old handler is then never called again: both functions wait while it processes a message, unless
  // it calls them itself. So hold no lock that it needs. If there is a session, a new handler is notified immediately.
  void RegisterHandler(IProdderManagerSubProtocolHandler& handler);
  void DeregisterHandler(IProdderManagerSubProtocolHandler& handler);

  void Send(std::string_view route, std::string_view text);
  void Send(std::string_view route, const std::same_as<Json> auto& data) { Send(route, JSON::Stringify(data)); }
  void UpdateToken();  // requests the socket's address again

  Net::WebSocketState GetSocketState() const { return _socket ? _socket->State() : Net::WebSocketState::None; }
  int Ping() const { return _socket ? _socket->Ping() : 0; }
  int TimeSinceLastPing() const { return _socket ? _socket->TimeSinceLastPing() : 0; }
  int BytesPerSecond() const { return _socket ? _socket->BytesPerSecond() : 0; }

 private:
  struct Registration {
    IProdderManagerSubProtocolHandler& handler;
    std::recursive_mutex handling{};  // held while the handler processes a message
  };
  using RegistrationPtr = std::shared_ptr<Registration>;
  using Handlers = std::map<std::string, RegistrationPtr, std::less<>>;

  void OnToken(const Json& token);
  void ConnectSocket();
  void OnSocketConnected();
  void OnSocketError(const std::string& error);
  void OnSocketFrames(const Net::WebSocket::Frames& frames);
  void NotifyHandlers(void (IProdderManagerSubProtocolHandler::*method)());
  RegistrationPtr FindHandler(std::string_view route) const;
  static void WaitUntilHandled(const RegistrationPtr& ended);
  static void LogFormat(const std::string& line);

  std::string _protocol;
  std::optional<PushAPI> _api;
  Uri _url;
  mutable std::mutex _handlersMutex;  // never held while a handler is called
  Handlers _subProtocolHandlers;
  Deferred _deffered{4};  // calls from the socket's thread
  Coroutines::Handle _reconnecting;
  std::unique_ptr<Net::WebSocket> _socket;  // last, so that it is destroyed before the members that its thread uses
};

}  // namespace Hux::Zentro
