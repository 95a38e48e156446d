/*
 * Names the message types for a battle server and wraps three of them in methods that send
 * requests through the shared `PortalCombatComms`. Commands and ticker messages have only a name
 * here; callers pass it to the comms themselves.
 */
#pragma once

#include <cstdint>
#include <string>

#include "client/combat/channel/PortalCombatComms.h"

namespace WylGameplay {

// The messages from a client to a battle server.
class PortalCombatMessages {
 public:
  // These strings travel to the server as the message type, so a changed one no longer matches
  // there.
  static constexpr const char* MessageCombatRegister = "combat-register";
  static constexpr const char* MessageCombatUnregister = "combat-unregister";
  static constexpr const char* MessageCombatCommand = "combat-cmd";
  static constexpr const char* MessageCombatResync = "combat-resync";
  static constexpr const char* MessageCombatTicker = "combat-tsc";

  explicit PortalCombatMessages(PortalCombatComms& comms) : comms_(comms) {}

  void CombatSubscribe(const std::string& battleKnobId, const std::string& simAppId, std::int64_t uid,
                       const std::string& cid, bool isCombatant, const CombatRequestHandler& onReply);
  void CombatUnsubscribe(const std::string& battleKnobId, std::int64_t uid, const CombatRequestHandler& onReply);
  void CombatSendResyncRequest(const std::string& battleKnobId, std::int64_t uid, const CombatRequestHandler& onReply);

 private:
  // Not owned. The connector declares its comms before this object, so they outlive it.
  PortalCombatComms& comms_;
};

}  // namespace WylGameplay
