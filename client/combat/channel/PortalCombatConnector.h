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

// The way to the server of one battle. Commands go out by it so:
//
//   connector.combatComms.SendMessage(PortalCombatMessages::MessageCombatCommand, command);
//
// Main thread. Callbacks come in the connector's turn of a frame, unless the answer is known at once. Its owner, whom
// they concern, ends it with Dispose; it may do so from within one.
class PortalCombatConnector : public std::enable_shared_from_this<PortalCombatConnector> {
 public:
  using OnDone = Hux::Action<PortalCombat::enPortalErrorCodes, const std::string&>;

  static std::shared_ptr<PortalCombatConnector> Create();
  ~PortalCombatConnector();
  PortalCombatConnector(const PortalCombatConnector&) = delete;
  PortalCombatConnector& operator=(const PortalCombatConnector&) = delete;
  void Dispose();  // nobody is called afterwards

  void CombatConnectionOpen(const Hux::Uri& url, const OnDone& onDone);
  void CombatConnectionClose(const OnDone& onDone);
  OnDone handleOnConnectionError;  // a connection that stood has failed

  // How long the server last took to answer, in milliseconds; 0 without a connection. A server that keeps talking is
  // never pinged, so the battle's clock measures it.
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
  void Post(std::function<void()> news);

  OnDone cbPendingConnect, cbPendingDisconnect;
  int ping_ = 0;
  bool disposed = false;
  Hux::Deferred missives{4};      // from the socket's thread
  Hux::Net::WebSocket websocket;  // ends before what its thread uses
};

}  // namespace WylGameplay
