/*
 * Gets the push socket's address from the login data or the backend, connects, and hands messages
 * to the handlers of their routes. Connection events and errors are deferred until Update, but
 * messages are handled directly on the socket's thread. So a mutex guards the map of handlers, and
 * each registration has a lock of its own. An error starts a timer that connects again, which
 * Disconnect stops along with the socket and the deferred calls.
 */
#include "client/sdk/hub/ProdderManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/ProdderEnvelope.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {
namespace {

constexpr int kPingTimeoutMS = 10'000, kReconnectDelayMS = 1000;

}  // namespace

void ProdderManager::LogFormat(const std::string& line) {
  if (sRemoteLogger) sRemoteLogger(line);
}

void ProdderManager::Initialize(const Config& config) {
  _protocol = config.ProdderManagerConfig.Protocol;
  _api.emplace(*Hub().ApiEndPoint());
}

void ProdderManager::Connect() {
  SetState(SubSystemState::Connecting);
  const Json token = Dot::Object("push", Hub().LoginManager->LoginData());
  if (token.IsTable()) {
    OnToken(token);
  } else {
    UpdateToken();
  }
}

void ProdderManager::UpdateToken() {
  _api->GetPushToken([this](const std::string&, const Json& token) {
    // The reply may arrive after a logout, and must not open a socket then.
    if (State() != SubSystemState::Disconnected) OnToken(token);
  });
}

void ProdderManager::OnToken(const Json& token) {
  const std::string address = Dot::String("websocket", token);
  if (address.empty()) {
    // A missing address is an error only while connecting; an established session keeps its state.
    if (State() == SubSystemState::Connecting) SetState(SubSystemState::Error);
    return;  // the previous address, if any, remains in use
  }
  // ConnectSocket does nothing unless the socket's state is None, so an open socket is reset
  // first.
  if (GetSocketState() == Net::WebSocketState::Open) _socket->Reset();
  _url.Parse(address);
  // The state is Connected before the socket is open, because ConnectSocket returns in other
  // states.
  SetState(SubSystemState::Connected);
  ConnectSocket();
}

void ProdderManager::ConnectSocket() {
  // The timer and a new token can both lead here, so a second call during a connection has no
  // effect.
  if (State() != SubSystemState::Connected || GetSocketState() != Net::WebSocketState::None) return;
  if (!_socket) {
    _socket = std::make_unique<Net::WebSocket>("World", kPingTimeoutMS);
    _socket->OnConnect = [this] { _deffered.Defer([this] { OnSocketConnected(); }); };
    _socket->OnError = [this](const std::string& error) { _deffered.Defer([=, this] { OnSocketError(error); }); };
    _socket->OnFrames = [this](const Net::WebSocket::Frames& frames) { OnSocketFrames(frames); };
  }
  // Path and query are not logged, because they contain the player's token.
  LogFormat(fmt::format("Connecting to Prodder url={}://{} protocol={}", _url.Scheme(), _url.HostAndPort(), _protocol));
  _socket->ConnectAsync(_url, _protocol);
}

void ProdderManager::OnSocketConnected() {
  LogFormat("Prodder websocket connected");
  SetState(SubSystemState::Connected);
  NotifyHandlers(&IProdderManagerSubProtocolHandler::OnProdderManagerConnected);
  engine::NotifyAll("ProdderManager.OnConnected", OnConnected);
}

void ProdderManager::OnSocketError(const std::string& error) {
  LogFormat("Websocket error: " + error);
  // Keeps one timer at most, so errors in quick succession lead to one attempt.
  Coroutines::ClearTimeout(_reconnecting);
  _reconnecting = Coroutines::SetTimeout([this] { ConnectSocket(); }, kReconnectDelayMS);
  NotifyHandlers(&IProdderManagerSubProtocolHandler::OnProdderManagerDisconnected);
  engine::NotifyAll("ProdderManager.OnDisconnected", OnDisconnected);
}

void ProdderManager::OnSocketFrames(const Net::WebSocket::Frames& frames) {
  if (frames.size() < 2) {
    engine::log::Warning("Prodder websocket incoming message should be at least 2 WS frames");
    return;
  }
  const ProdderEnvelope envelope = ProdderEnvelope::Read(frames);
  const RegistrationPtr registration = FindHandler(envelope.route);
  if (!registration) return;
  // FindHandler has released the map's mutex by now. Only this route's lock is held during
  // HandleMessage, so other routes can be registered meanwhile.
  const std::lock_guard handling(registration->handling);
  // The registration may have ended while this thread waited for the lock.
  const bool isRegistered = FindHandler(envelope.route) == registration;
  if (isRegistered) registration->handler.HandleMessage(envelope.message);
}

void ProdderManager::Disconnect(bool /*isLogout*/) {
  // Comes first, so that handlers see the session as ended when they are notified.
  SetState(SubSystemState::Disconnected);
  LogFormat("Prodder websocket disconnect");
  NotifyHandlers(&IProdderManagerSubProtocolHandler::OnProdderManagerDisconnected);
  Dispose();
}

void ProdderManager::Dispose() {
  Coroutines::ClearTimeout(_reconnecting);
  if (_socket) _socket->Dispose();  // before the reset, because a handler may still be sending
  _socket.reset();
  _deffered.Dispose();  // pending calls do not concern the next session
}

void ProdderManager::Async(const std::string& message, const Json&) {
  if (engine::ToLower(message) == "updatetoken") UpdateToken();
}

// Skips handlers that an earlier handler has deregistered.
void ProdderManager::NotifyHandlers(void (IProdderManagerSubProtocolHandler::*method)()) {
  // The loop runs over a copy without the mutex, because a handler may register or deregister
  // handlers, which locks it. Guarded keeps an exception of one handler from the next ones.
  std::unique_lock lock(_handlersMutex);
  const Handlers handlers = _subProtocolHandlers;
  lock.unlock();
  for (const auto& [route, listener] : handlers) {
    if (FindHandler(route) == listener) engine::Guarded(route, [&] { (listener->handler.*method)(); });
  }
}

ProdderManager::RegistrationPtr ProdderManager::FindHandler(std::string_view route) const {
  const std::lock_guard lock(_handlersMutex);
  return engine::FindByKey(_subProtocolHandlers, route);
}

void ProdderManager::RegisterHandler(IProdderManagerSubProtocolHandler& handler) {
  auto registration = std::make_shared<Registration>(handler);
  {
    const std::lock_guard lock(_handlersMutex);
    // After the swap, the local pointer holds the route's previous registration, or null if the
    // route is new.
    _subProtocolHandlers[handler.SubProtocolName()].swap(registration);
  }
  WaitUntilHandled(registration);  // waits for the route's previous handler
  if (State() == SubSystemState::Connected) handler.OnProdderManagerConnected();
}

void ProdderManager::DeregisterHandler(IProdderManagerSubProtocolHandler& handler) {
  RegistrationPtr registration;
  {
    const std::lock_guard lock(_handlersMutex);
    // Searches by address, not by route: a handler that has been replaced is not found, and its
    // successor stays registered.
    const auto found =
        std::ranges::find_if(_subProtocolHandlers, [&](const auto& each) { return &each.second->handler == &handler; });
    if (found == _subProtocolHandlers.end()) return;
    registration = std::move(found->second);
    _subProtocolHandlers.erase(found);
  }
  WaitUntilHandled(registration);
}

void ProdderManager::WaitUntilHandled(const RegistrationPtr& ended) {
  // Locks and unlocks at once, which blocks while another thread is in HandleMessage. The mutex is
  // recursive, so a handler that deregisters itself during a message does not wait for itself.
  if (ended) const std::lock_guard wait(ended->handling);
}

void ProdderManager::Send(std::string_view route, std::string_view text) {
  // Without a socket, the text is dropped.
  if (_socket) _socket->SendUTF8(ProdderEnvelope::Write(route, text));
}

}  // namespace Hux::Zentro
