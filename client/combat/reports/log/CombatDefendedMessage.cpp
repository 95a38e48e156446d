/*
 * Turns the JSON of a message about a held base into a localized title, subject and body. The
 * constructor settles the attacker's name once; the short subject and the body later pass it
 * through PlayerNameUtils::UIFormat into their templates.
 */
#include "client/combat/reports/log/CombatDefendedMessage.h"

#include "client/core/data/Dot.h"
#include "client/core/text/Localizer.h"
#include "client/social/PlayerNameUtils.h"

using Hux::Dot;
using Hux::Localizer;

CombatDefendedMessage::CombatDefendedMessage(std::int32_t index, const std::string& cdn, const engine::Json& data)
    : GameMessage(index, cdn, data) {
  // Without a table AttackerName stays empty, and the short subject and body are built from that
  // empty name.
  if (!data.IsTable()) return;
  AttackerName = Dot::Bool("isnpc", data)
                     ? Localizer::GetString("ID_NPC_PLAYER")
                     : Dot::String("attackername", data, Localizer::GetString("ID_UNKNOWN_PLAYER"));
}

std::string CombatDefendedMessage::GetTitle() const { return Localizer::GetString("ID_MSG_COMBAT_DEFENDED_TITLE"); }
std::string CombatDefendedMessage::GetSubject() const { return Localizer::GetString("ID_MSG_COMBAT_DEFENDED_SUB"); }
std::string CombatDefendedMessage::GetShortSubject() const {
  return Localizer::Substitute("ID_MSG_COMBAT_DEFENDED_SHORT_SUB", "playerName",
                               PlayerNameUtils::UIFormat(AttackerName));
}
std::string CombatDefendedMessage::GetBody() const {
  return Localizer::Substitute("ID_MSG_COMBAT_DEFENDED_BODY", "playerName", PlayerNameUtils::UIFormat(AttackerName));
}
