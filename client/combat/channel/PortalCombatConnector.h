#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "client/combat/channel/PortalCombat.h"
#include "client/combat/channel/PortalCombatComms.h"
#include "client/combat/channel/PortalCombatMessages.h"
#include "client/core/data/Uri.h"
#include "client/core/runtime/Deferred.h"
#include "client/sdk/hub/net/WebSocket.h"

namespace WylGameplay {

// The connection to the server of one battle. For example, this sends a command:
//
//   connector.combatComms.SendMessage(PortalCombatMessages::MessageCombatCommand, command);
//
// Main thread. Callbacks run during the connector's update, or immediately if the result is already known. The owner
// must call `Dispose`, because the callbacks refer to it. It may do so within a callback.
class PortalCombatConnector : public std::enable_shared_from_this<PortalCombatConnector> {
 public:
  using OnDone = Hux::Action<PortalCombat::enPortalErrorCodes, const std::string&>;

  static std::shared_ptr<PortalCombatConnector> Create();
  ~PortalCombatConnector();
  PortalCombatConnector(const PortalCombatConnector&) = delete;
  PortalCombatConnector& operator=(const PortalCombatConnector&) = delete;
  void Dispose();  // no callback runs afterwards

  void CombatConnectionOpen(const Hux::Uri& url, const OnDone& onDone);
  void CombatConnectionClose(const OnDone& onDone);
  OnDone handleOnConnectionError;  // called when an established connection fails

  // Returns the latest round-trip time to the server in milliseconds; 0 without a connection. Measured by
  // CombatHorologist, because the socket sends no pings while it receives messages; until then, the socket's own ping.
  int GetPing() const;
  void SetPing(int milliseconds) { ping_ = milliseconds; }

  void Send(std::string_view text);
  void UpdateTick(float dt);

  const int Index;  // for logs: the first connector of the process is 1
  PortalCombatComms combatComms{*this};
  PortalCombatMessages combatMessaging{combatComms};

 private:
  PortalCombatConnector();
  void OnSocketError(const std::string& error);
  void Route(const Hux::Net::WebSocket::Frames& frames);
  void RunOnMainThread(std::function<void()> task);

  OnDone cbPendingConnect, cbPendingDisconnect;
  int ping_ = 0;
  bool disposed = false;
  Hux::Deferred missives{4};      // tasks from the socket's thread
  Hux::Net::WebSocket websocket;  // last, so that its thread ends before the other members are destroyed
};

}  // namespace WylGameplay
