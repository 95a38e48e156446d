/*
 * Looks up invitations and requests in the lists of InvitesManager and passes the player's
 * decisions back to it. To join an alliance, AcceptInvite leads to Accept, by way of ConfirmSwitch
 * if the player already belongs to one. For help with timers, GetTimerHelpRequestList selects what
 * CanHelp allows, and FulfillAllTimerHelpRequests marks these requests and accepts them in one
 * call. Entries are shared pointers, so a change made here also shows in the lists of
 * InvitesManager.
 */
#include "client/social/chat/InviteManager.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/InvitesManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/hud/NotificationJewel.h"
#include "client/ui/kit/GenericModal.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"

using Hux::Zentro::Hub;
using Hux::Zentro::InvitesManager;

Hux::Action<const InviteManager::Invite&> InviteManager::OnInviteAccepted;
InviteManager::Invite InviteManager::currentInvite;

// Both counts are computed from lists that InvitesManager holds, so the jewels watch its events
// rather than one of this class.
static constexpr NotificationJewel::Changes kInviteChanges = [](NotificationJewel& jewel) {
  jewel.Watch(&InvitesManager::OnInviteUpdated);
  jewel.Watch(&InvitesManager::OnInvitesRefreshed);
};
static const JewelCount helpCounts[] = {
    {NotificationJewel::DisplayValue::TimerHelpsRequested, &InviteManager::GetTimerHelpRequestCount, kInviteChanges},
    {NotificationJewel::DisplayValue::TimerHelpsSent, &InviteManager::GetTimerHelpRequestsSentCount, kInviteChanges},
};

namespace {

// `list` points to one of the accessors of InvitesManager, so one search serves received and sent
// entries alike. Null means that nothing matches or that there is no InvitesManager, which spares
// the callers a check of their own.
InviteManager::Invite FindInvite(InviteManager::List list, const auto& matches) {
  const auto* manager = Hub::Find<InvitesManager>();
  if (!manager) return nullptr;
  return engine::FindIf((manager->*list)(), [&](const auto& each) { return matches(*each); });
}

void LogRefusedInvite(const std::string& error, const std::string&) {
  if (!error.empty()) engine::log::Warning("Could not change an invitation: {}", error);
}

auto MakeJoinFilter(std::int64_t aid) {
  // Requests for help with timers carry the alliance's id too, so without the category one of them
  // could pass for a request to join.
  return [aid](const auto& each) { return each.category == "alliance_join" && each.organization == aid; };
}

}  // namespace

InviteManager::Invite InviteManager::GetInviteFromAlliance(std::int64_t aid) {
  return GetInviteWithAid(&InvitesManager::invites, aid, /*localInvite=*/true);
}

InviteManager::Invite InviteManager::GetRequestFromAlliance(std::int64_t aid, std::string_view id) {
  return FindInvite(&InvitesManager::requests,
                    [&](const auto& each) { return MakeJoinFilter(aid)(each) && (id.empty() || each.id == id); });
}

InviteManager::Invite InviteManager::GetSentRequestToAlliance(std::int64_t aid) {
  return FindInvite(&InvitesManager::sentRequests, MakeJoinFilter(aid));
}

InviteManager::Invite InviteManager::GetSentInviteToAlliance(std::int64_t aid) {
  return GetInviteWithAid(&InvitesManager::sentInvites, aid, /*localInvite=*/false);
}

bool InviteManager::HasSentInviteToPlayer(std::int64_t uid) {
  return GetInviteToUid(&InvitesManager::sentInvites, uid) != nullptr;
}

InviteManager::Invite InviteManager::FindInviteById(std::string_view id) {
  const auto* manager = Hub::Find<InvitesManager>();
  return manager ? manager->GetInvite(id) : nullptr;
}

InviteManager::Invite InviteManager::GetInviteWithAid(List list, std::int64_t aid, bool localInvite) {
  return FindInvite(list,
                    [&](const auto& each) { return (!localInvite || each.IsToLocal()) && each.organization == aid; });
}

InviteManager::Invite InviteManager::GetInviteToUid(List list, std::int64_t uid) {
  return FindInvite(list, [&](const auto& each) {
    return each.IsFromLocal() && engine::Contains(each.remainingTargets, Hux::Zentro::Id(uid));
  });
}

bool InviteManager::CheckCanJoin() {
  // Checked first, so that a member who can't leave now is told this specific reason. Both
  // refusals open a modal, so callers only have to stop.
  if (AllianceUtils::IsInAlliance() && !AllianceUtils::CanLeaveCurrentAlliance()) {
    GenericModal::Open({.title = "ID_ERROR", .msg = "ID_ALLIANCE_LEAVE_RALLY_ERROR", .leftButtonText = "ID_UI_OKAY"});
    return false;
  }
  if (AllianceUtils::CanJoinAlliance()) return true;
  AllianceUtils::ShowCantJoinAllianceModal();
  return false;
}

void InviteManager::ConfirmSwitch(const Hux::Action<>& onConfirmed) {
  if (!CheckCanJoin()) return;
  if (!AllianceUtils::IsInAlliance()) return onConfirmed();
  // The handler keeps its own copy of `onConfirmed`, because the player may answer after this
  // function has returned and the reference is no longer valid.
  GenericModal::Open({.title = "ID_SWITCH_ALLIANCE_TITLE",
                      .msg = "ID_SWITCH_ALLIANCE_DESC",
                      .leftButtonText = "ID_OK",
                      .rightButtonText = "ID_CANCEL"},
                     [onConfirmed](bool isSure) {
                       if (isSure) onConfirmed();
                     });
}

void InviteManager::AcceptInvite(std::int64_t aid) {
  const Invite invite = GetInviteFromAlliance(aid);
  if (!AllianceUtils::IsInAlliance()) return Accept(invite);
  // Checks the invitation before asking, so that nobody is asked to switch for one that doesn't
  // exist. In the line above, Accept itself ignores null.
  if (invite) ConfirmSwitch([invite] { Accept(invite); });
}

void InviteManager::Accept(const Invite& invite) {
  if (!invite) return;
  currentInvite = invite;
  // The callback holds the invitation as a shared pointer, so it still exists for the listeners
  // even if InvitesManager has dropped it by the time the answer comes.
  Hub::Find<InvitesManager>()->Accept(invite->id,
                                      [invite](const std::string& error, const std::string&, const engine::Json&) {
                                        if (error.empty())
                                          engine::NotifyAll("InviteManager.OnInviteAccepted", OnInviteAccepted, invite);
                                      });
}

// Returns how many players may help with a request. The number comes from another player's client, so it is limited.
static std::size_t MaxHelps(const Hux::Zentro::Invite& request) {
  constexpr std::int32_t kMaxPlausibleHelps = 1000;
  const std::int32_t maxHelps = Hux::Dot::Integer("data.maxHelps", request.data, request.GetMaxAccepts());
  // A value of 5000 becomes 1000, and -3 becomes 0. Without the lower limit, a negative number
  // would turn into a huge size here, and FulfillRequestLocal would try to grow its list to it.
  return static_cast<std::size_t>(std::clamp(maxHelps, 0, kMaxPlausibleHelps));
}

static bool CanHelp(const Hux::Zentro::Invite& request) {
  const std::int64_t aid = AllianceUtils::LocalAID();
  // An id of 0 means that the player has no alliance. It must be ruled out first, or it would
  // match requests whose organization is 0 as well.
  if (aid == 0 || request.category != "timer_help" || request.organization != aid || request.IsExpired()) return false;
  return !InviteManager::HasFulfilledRequest(request);
}

bool InviteManager::HasFulfilledRequest(const Hux::Zentro::Invite& request) {
  const auto& helpers = request.acceptedTargets;
  if (!request.data["data"].IsTable() || helpers.empty()) return false;
  // With a limit of 5, a request is fulfilled once it has five helpers, or earlier if the local
  // player is one of them.
  return helpers.size() >= MaxHelps(request) || engine::Contains(helpers, LocalPlayerUtils::uid());
}

void InviteManager::FulfillRequestLocal(Hux::Zentro::Invite& request) {
  if (!request.data["data"].IsTable()) return;
  // Fills the free places with the local player's uid, which makes HasFulfilledRequest true. With
  // a limit of 5 and two helpers, three entries are added. The maximum with the present size keeps
  // real helpers from being cut off if there are more than the limit.
  request.acceptedTargets.resize(std::max(request.acceptedTargets.size(), MaxHelps(request)), LocalPlayerUtils::uid());
}

std::vector<InviteManager::Invite> InviteManager::GetTimerHelpRequestList() {
  const auto* manager = Hub::Find<InvitesManager>();
  // Copies the list, so that the filter below removes nothing from InvitesManager. The entries
  // themselves are still shared with it.
  std::vector<Invite> requests = manager ? manager->requests() : std::vector<Invite>();
  std::erase_if(requests, [](const Invite& each) { return !CanHelp(*each); });
  return requests;
}

// Marks the requests as fulfilled immediately, without waiting for the backend's response.
void InviteManager::FulfillAllTimerHelpRequests() {
  std::vector<std::string> ids;
  for (const Invite& request : GetTimerHelpRequestList()) {
    ids.push_back(request->id);
    // Marked requests no longer pass CanHelp, so the count drops immediately, and a second call
    // finds none of them and doesn't send them again.
    FulfillRequestLocal(*request);
  }
  if (ids.empty()) return;
  Hub::Find<InvitesManager>()->AcceptList(ids, [](const std::string& error, const std::string&, const engine::Json&) {
    if (error.empty()) engine::NotifyAll("InviteManager.OnInviteAccepted", OnInviteAccepted, currentInvite);
  });
}

std::vector<std::string> InviteManager::GetTimerHelpRequestsSentList() {
  std::vector<std::string> ids;
  const auto* manager = Hub::Find<InvitesManager>();
  const std::int64_t aid = AllianceUtils::LocalAID();
  if (!manager || aid == 0) return ids;
  for (const Invite& request : manager->sentRequests()) {
    if (request->category == "timer_help" && request->organization == aid) ids.push_back(request->id);
  }
  return ids;
}

// Entries without an entityId in their data are passed over as long as `entityId` itself is not
// empty.
InviteManager::Invite InviteManager::GetTimerHelpSentForBuilding(std::string_view entityId) {
  return FindInvite(&InvitesManager::sentRequests,
                    [&](const auto& each) { return Hux::Dot::String("data.entityId", each.data) == entityId; });
}

void InviteManager::RemoveTimerHelp(std::string_view entityId, Callback callback) {
  const Invite invite = GetTimerHelpSentForBuilding(entityId);
  // Without a request for this building nothing is sent, and the callback is not called.
  if (!invite) return;
  // A caller that gives no callback still gets a refusal logged, while one that gives a callback
  // has to report errors itself.
  Hub::Find<InvitesManager>()->RemoveInvite(engine::Json::Table({{"_id", invite->id}}),
                                            callback ? std::move(callback) : Callback(&LogRefusedInvite));
}
