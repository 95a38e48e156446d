#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "client/combat/channel/PortalCombat.h"
#include "client/core/runtime/Action.h"
#include "client/sdk/hub/ProdderMessage.h"
#include "engine/core/Json.h"

namespace WylGameplay {

// Receives the response to a request, or a timeout: result code, error message, sent data, and received data, which is
// null unless it is a table.
using CombatRequestHandler =
    Hux::Action<PortalCombat::enPortalErrorCodes, const std::string&, const engine::Json&, const engine::Json&>;

// Messages to and from a battle server: plain messages, requests with their responses, and messages that the server
// sends by itself. Main thread.
class PortalCombatComms {
 public:
  using Message = Hux::Zentro::IProdderMessage;
  using MessageHandler = Hux::Action<const Hux::Zentro::IProdderMessageProperties&, const engine::Json&>;

  explicit PortalCombatComms(PortalCombatConnector& connector);

  void SendMessage(std::string_view type, engine::Json data);  // dropped without a connection
  void SendRequest(std::string_view type, engine::Json data, const CombatRequestHandler& onReply);  // always calls back

  // Each message type has one handler for all connections. AttachHandler throws if there is one already. DetachHandler
  // throws if there is none, and does nothing if another handler is attached.
  static void AttachHandler(const std::string& messageType, const MessageHandler& handler);
  static void DetachHandler(const std::string& messageType, const MessageHandler& handler);

  // ---- For the connector
  void HandleMessage(const Message& message);  // throws if the message has neither type nor request id
  void MonitorTimeouts();

 private:
  struct PendingQuery {
    std::int64_t tymExpire = 0;
    CombatRequestHandler cbUser;
    engine::Json originalQueryPayload;
  };

  void HandleProdderResponse(const std::string& requestId, const Message& message);
  void HandleProdderMessage(const std::string& messageType, const Message& message) const;

  PortalCombatConnector& parentPortalCombatConn;
  std::map<std::string, PendingQuery> mapPendingQuery;
  std::int64_t tymNextCheckPending;
};

}  // namespace WylGameplay
