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

// Hears the reply to a request, or that none came in time: how it went, a text for failures, what was sent, and what
// came, which is null where it is no table.
using CombatRequestHandler =
    Hux::Action<PortalCombat::enPortalErrorCodes, const std::string&, const engine::Json&, const engine::Json&>;

// What is said on a connection to a battle server: messages, requests with their replies, and what the server tells by
// itself. Main thread.
class PortalCombatComms {
 public:
  using Message = Hux::Zentro::IProdderMessage;
  using MessageHandler = Hux::Action<const Hux::Zentro::IProdderMessageProperties&, const engine::Json&>;

  explicit PortalCombatComms(PortalCombatConnector& connector);

  void SendMessage(std::string_view type, engine::Json data);  // lost without a connection
  void SendRequest(std::string_view type, engine::Json data, const CombatRequestHandler& onReply);  // always calls

  // One handler for each type, for all connections alike; a second one throws, and so does taking off where there is
  // none. Another handler than the one given stays.
  static void AttachHandler(const std::string& messageType, const MessageHandler& handler);
  static void DetachHandler(const std::string& messageType, const MessageHandler& handler);

  // ---- For the connector
  void HandleMessage(const Message& message);  // throws where it says nothing of its purpose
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
