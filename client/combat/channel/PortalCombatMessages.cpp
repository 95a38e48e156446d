/*
 * Builds the tables for three requests about a battle and hands them to `comms_`, which calls
 * `onReply` with the response or a timeout. Nothing is stored here, so each call stands alone and
 * repeats the ids that the server needs.
 */
#include "client/combat/channel/PortalCombatMessages.h"

#include "client/core/runtime/Time.h"

namespace WylGameplay {

void PortalCombatMessages::CombatSubscribe(const std::string& battleKnobId, const std::string& simAppId,
                                           std::int64_t uid, const std::string& cid, bool isCombatant,
                                           const CombatRequestHandler& onReply) {
  // "tsUtc_Whistle" is the client's time in milliseconds at this call, not at the time of the
  // reply.
  comms_.SendRequest(MessageCombatRegister,
                     engine::Json::Table({{"kid", battleKnobId},
                                          {"sid", simAppId},
                                          {"cid", cid},
                                          {"puid", uid},
                                          {"tsUtc_Whistle", Hux::Time::NowMS()},
                                          {"isCombatant", isCombatant}}),
                     onReply);
}

void PortalCombatMessages::CombatUnsubscribe(const std::string& battleKnobId, std::int64_t uid,
                                             const CombatRequestHandler& onReply) {
  comms_.SendRequest(MessageCombatUnregister, engine::Json::Table({{"kid", battleKnobId}, {"puid", uid}}), onReply);
}

void PortalCombatMessages::CombatSendResyncRequest(const std::string& battleKnobId, std::int64_t uid,
                                                   const CombatRequestHandler& onReply) {
  // The table equals that of `CombatUnsubscribe`; only the message type tells the two requests
  // apart.
  comms_.SendRequest(MessageCombatResync, engine::Json::Table({{"kid", battleKnobId}, {"puid", uid}}), onReply);
}

}  // namespace WylGameplay
