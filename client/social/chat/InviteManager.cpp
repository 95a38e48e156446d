#include "client/social/chat/InviteManager.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/InvitesManager.h"
#include "client/social/alliance/AllianceStore.h"
#include "engine/core/Log.h"
#include "engine/core/TellAll.h"

using Hux::Zentro::Hub;
using Hux::Zentro::InvitesManager;

Hux::Action<const InviteManager::Invite&> InviteManager::OnInviteAccepted;

namespace {

using InviteList = const InvitesManager::Invites& (InvitesManager::*)() const;

InviteManager::Invite FindInvite(InviteList list, const auto& isIt) {
  const auto* manager = Hub::Find<InvitesManager>();
  if (!manager) return nullptr;
  const auto& invites = (manager->*list)();
  const auto found = std::ranges::find_if(invites, [&](const auto& each) { return isIt(*each); });
  return found == invites.end() ? nullptr : *found;
}

void TellOfRefusal(const std::string& error, const std::string&) {
  if (!error.empty()) engine::log::Warning("An invitation stays as it is: {}", error);
}

}  // namespace

InviteManager::Invite InviteManager::GetInviteFromAlliance(std::int64_t aid) {
  return FindInvite(&InvitesManager::invites,
                    [&](const auto& each) { return each.IsToLocal() && each.organization == aid; });
}

InviteManager::Invite InviteManager::GetSentRequestToAlliance(std::int64_t aid) {
  return FindInvite(&InvitesManager::sentRequests,
                    [&](const auto& each) { return each.category == "alliance_join" && each.organization == aid; });
}

bool InviteManager::HasSentInviteToPlayer(std::int64_t uid) {
  return FindInvite(&InvitesManager::sentInvites, [&](const auto& each) {
           return std::ranges::count(each.remainingTargets, Hux::Zentro::Id(uid)) > 0;
         }) != nullptr;
}

void InviteManager::AcceptInvite(std::int64_t aid) {
  const Invite invite = GetInviteFromAlliance(aid);
  if (!invite) return;
  Hub::Find<InvitesManager>()->Accept(invite->id, [invite](const std::string& error, const std::string&) {
    if (!error.empty()) return AllianceStore::ShowError("ID_ALLIANCE_JOIN_ERR_" + error);
    engine::TellAll("a listener to invitations", OnInviteAccepted, invite);
  });
}

InviteManager::Invite InviteManager::GetTimerHelpSentForBuilding(std::string_view entityId) {
  return FindInvite(&InvitesManager::sentRequests,
                    [&](const auto& each) { return Hux::Dot::String("data.entityId", each.data) == entityId; });
}

void InviteManager::RemoveTimerHelp(std::string_view entityId) {
  const Invite invite = GetTimerHelpSentForBuilding(entityId);
  if (!invite) return;
  Hub::Find<InvitesManager>()->RemoveInvite(engine::Json::Table({{"_id", invite->id}, {"o_id", invite->organization}}),
                                            &TellOfRefusal);
}
