/*
 * Turns backend data about alliances into messages that can be shown and answered. The
 * constructors read the ids and names from the JSON once, HandleCTA passes the ids to
 * InviteManager, and the text methods fill Body when they are called.
 */
#include "client/social/chat/AllianceMessages.h"

#include "client/core/data/Dot.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/social/chat/InviteManager.h"
#include "client/social/PlayerNameUtils.h"
#include "engine/core/Log.h"

using Hux::Dot;
using Hux::Localizer;

AllianceInviteMessage::AllianceInviteMessage(std::int32_t index, const std::string& cdn, const Json& data)
    : GameMessage(index, cdn, data), aid(Dot::Long("aid", data)) {}

void AllianceInviteMessage::HandleCTA() { InviteManager::AcceptInvite(aid); }

AllianceRequestMessage::AllianceRequestMessage(std::int32_t index, const std::string& cdn, const Json& data)
    : GameMessage(index, cdn, data), aid(Dot::Long("aid", data)), inviteId(Dot::String("invite", data)) {}

void AllianceRequestMessage::HandleCTA() {
  engine::log::Info("HandleCTA for AllianceRequestMessage");
  InviteManager::AcceptRequest(aid, inviteId);
}

AllianceInviteResultMessage::AllianceInviteResultMessage(std::int32_t index, const std::string& cdn, const Json& data)
    : GameMessage(index, cdn, data),
      SenderName(Dot::String("sendername", data)),
      AllianceName(Dot::String("alliancename", data)) {}

std::string AllianceInviteResultMessage::GetBody() const {
  return Localizer::Substitute(Body, {{"sendername", PlayerNameUtils::UIFormat(SenderName)},
                                      {"alliancename", PlayerNameUtils::UIFormat(AllianceName)}});
}

std::string SacredSiteEndMessage::BodyWithSubstitution() const {
  // Without extra data there is nothing to fill in, so Body is shown as it is. Data of another
  // kind than a table gives an empty text.
  if (ExtraData.IsNull()) return Body;
  if (!ExtraData.IsTable()) return "";
  const std::string nobodyText = Localizer::GetString("ID_UI_NONE");
  std::string lines = Localizer::GetString("ID_INBOX_SACRED_SITE_SUBTITLE");
  // Body serves as the template for a single line and is filled once per site, so two known sites
  // give the subtitle and two lines. Ids that the world rules don't know are left out.
  for (const auto& [id, holder] : ExtraData.Members()) {
    const SSConfig* site = WorldRulesFacade::Instance().GetSSConfig(id);
    if (!site) continue;
    const std::string alliance = Dot::String("", holder);
    lines +=
        "\n" + Localizer::Substitute(
                   Body, {{"siteName", site->name.empty() ? nobodyText : Localizer::GetString(site->name)},
                          {"allianceName",
                           alliance.empty() || alliance == "0" ? nobodyText : PlayerNameUtils::UIFormat(alliance)}});
  }
  return lines;
}
