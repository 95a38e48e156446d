/*
 * Links one battle server's socket to the main thread. Socket callbacks only queue tasks in
 * `missives`; `UpdateTick` runs them, and they finish a pending open or close, report an error, or
 * pass frames through `Route` to `combatComms`. Outgoing text takes the direct way through `Send`,
 * which wraps it in an envelope. Without regular calls of `UpdateTick`, neither replies nor
 * connection results arrive.
 */
#include "client/combat/channel/PortalCombatConnector.h"

#include <fmt/format.h>

#include <stdexcept>
#include <utility>

#include "client/kernel/WylLogger.h"
#include "client/sdk/hub/ProdderEnvelope.h"
#include "client/sdk/hub/ProdderManagerConfig.h"

namespace WylGameplay {
namespace {

using Hux::Net::WebSocketState;
using Hux::Zentro::ProdderEnvelope;

constexpr int DEFAULT_KeepAliveReadTimeout = 10'000;  // in milliseconds
constexpr std::string_view kRoute = "portal";

int NextConnectorIndex() {
  static int last = 0;
  return ++last;
}

}  // namespace

PortalCombatConnector::PortalCombatConnector()
    : Index(NextConnectorIndex()), websocket("Combat", DEFAULT_KeepAliveReadTimeout) {
  websocket.OnConnect = [this] {
    RunOnMainThread([this] {
      // The member is emptied before the call, so the callback runs once and may itself start
      // another open.
      if (const OnDone onDone = std::exchange(cbPendingConnect, {})) onDone(PortalCombat::PORTERR_Success, {});
    });
  };
  websocket.OnClose = [this] {
    RunOnMainThread([this] {
      if (const OnDone onDone = std::exchange(cbPendingDisconnect, {})) onDone(PortalCombat::PORTERR_Success, {});
    });
  };
  websocket.OnError = [this](const std::string& error) { RunOnMainThread([this, error] { OnSocketError(error); }); };
  websocket.OnFrames = [this](const Hux::Net::WebSocket::Frames& frames) {
    // Checked before queueing, so the exception goes to the socket's code and not to the log in
    // `RunOnMainThread`. Three frames, for example, end an open connection with an error.
    if (frames.size() != 2) throw std::runtime_error(fmt::format("Envelope has wrong page count: {}", frames.size()));
    RunOnMainThread([this, frames] { Route(frames); });
  };
}

std::shared_ptr<PortalCombatConnector> PortalCombatConnector::Create() {
  // The constructor is private, so every connector has a shared owner. `UpdateTick` needs one,
  // because `shared_from_this` throws without it.
  const std::shared_ptr<PortalCombatConnector> connector(new PortalCombatConnector);
  if (PortalCombat* portal = PortalCombat::Instance()) portal->RegisterConnector(*connector);
  return connector;
}

PortalCombatConnector::~PortalCombatConnector() { Dispose(); }

void PortalCombatConnector::Dispose() {
  // The destructor calls this again after the owner did; the second call must do nothing.
  if (std::exchange(disposed, true)) return;
  if (PortalCombat* portal = PortalCombat::Instance()) portal->UnregisterConnector(*this);
  websocket.Dispose();
}

// Runs `task` on the main thread. An exception is logged: an invalid message from a server must stop neither the game
// nor other messages.
void PortalCombatConnector::RunOnMainThread(std::function<void()> task) {
  missives.Defer([this, task = std::move(task)] {
    try {
      // Tested when the task runs, not when it is queued, so tasks still waiting at the time of
      // `Dispose` are dropped.
      if (!disposed) task();
    } catch (const std::exception& error) {
      WylCommon::WylLogger::GetLogger<PortalCombatConnector>().Error(error.what());
    }
  });
}

void PortalCombatConnector::CombatConnectionOpen(const Hux::Uri& url, const OnDone& onDone) {
  // Also refuses while another open is in progress, which keeps that one's pending callback from
  // being overwritten.
  if (websocket.State() != WebSocketState::None)
    return onDone(PortalCombat::PORTERR_ConnectionExists, "Connection already exists");
  cbPendingConnect = onDone;
  websocket.ConnectAsync(url, Hux::Zentro::ProdderManagerConfig().Protocol);
}

void PortalCombatConnector::CombatConnectionClose(const OnDone& onDone) {
  if (websocket.State() != WebSocketState::Open)
    return onDone(PortalCombat::PORTERR_NotConnected, "Not currently connected");
  cbPendingDisconnect = onDone;
  websocket.Reset();
}

void PortalCombatConnector::OnSocketError(const std::string& error) {
  // An error during an open belongs to its caller; later ones go to the general handler, if there
  // is one.
  if (const OnDone onDone = std::exchange(cbPendingConnect, {})) {
    onDone(PortalCombat::PORTERR_OpenConnectionError, error);
  } else if (handleOnConnectionError) {
    handleOnConnectionError(PortalCombat::PORTERR_, error);
  }
}

int PortalCombatConnector::GetPing() const {
  if (websocket.State() != WebSocketState::Open) return 0;
  return ping_ != 0 ? ping_ : websocket.Ping();
}

void PortalCombatConnector::Send(std::string_view text) { websocket.SendUTF8(ProdderEnvelope::Write(kRoute, text)); }

void PortalCombatConnector::UpdateTick(float) {
  const auto self = shared_from_this();  // keeps the connector alive if a callback releases it
  combatComms.MonitorTimeouts();
  missives.Dispatch();
}

void PortalCombatConnector::Route(const Hux::Net::WebSocket::Frames& frames) {
  const ProdderEnvelope envelope = ProdderEnvelope::Read(frames);
  // Messages for other routes are ignored. Exceptions from reading or handling end in the log of
  // `RunOnMainThread`.
  if (envelope.route == kRoute) combatComms.HandleMessage(*envelope.message);
}

}  // namespace WylGameplay
