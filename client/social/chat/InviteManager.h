#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"

namespace Hux::Zentro {
struct Invite;
class InvitesManager;
}  // namespace Hux::Zentro

// Finds and answers the player's invitations and requests, by alliance, player or building. InvitesManager stores them.
// Functions that find none return null.
struct InviteManager {
  using Invite = std::shared_ptr<Hux::Zentro::Invite>;
  using List = const std::vector<Invite>& (Hux::Zentro::InvitesManager::*)() const;
  using Callback = Hux::Action<const std::string&, const std::string&>;  // gets error and text, as in InvitesManager

  // ---- Joining an alliance
  static Invite GetInviteFromAlliance(std::int64_t aid);
  static bool HasInviteFromAlliance(std::int64_t aid) { return GetInviteFromAlliance(aid) != nullptr; }
  // Returns another player's request to join this alliance: the one with this id, or any if `id` is empty.
  static Invite GetRequestFromAlliance(std::int64_t aid, std::string_view id = {});
  static Invite GetSentRequestToAlliance(std::int64_t aid);
  static bool HasSentRequestToAlliance(std::int64_t aid) { return GetSentRequestToAlliance(aid) != nullptr; }
  static Invite GetSentInviteToAlliance(std::int64_t aid);
  static bool HasSentInviteToPlayer(std::int64_t uid);
  static Invite FindInviteById(std::string_view id);  // searches all invitations and requests
  // Searches one of the lists of InvitesManager. `localInvite`: only what waits for the local player's answer.
  static Invite GetInviteWithAid(List list, std::int64_t aid, bool localInvite);
  // Searches one of the lists of InvitesManager for what the local player has sent, and `uid` has not answered yet.
  static Invite GetInviteToUid(List list, std::int64_t uid);
  static void AcceptInvite(std::int64_t aid);
  static bool CheckCanJoin();  // whether the player may join or found an alliance; if not, shows why
  // Calls `onConfirmed` if the player may join an alliance. Members of another one are first asked whether to switch.
  static void ConfirmSwitch(const Hux::Action<>& onConfirmed);
  static void AcceptRequest(std::int64_t aid, std::string_view id = {}) { Accept(GetRequestFromAlliance(aid, id)); }
  static Hux::Action<const Invite&> OnInviteAccepted;  // called after the backend's confirmation
  static Invite currentInvite;                         // last one accepted by AcceptInvite or AcceptRequest, or null

  // ---- Help with buildings
  static std::vector<Invite> GetTimerHelpRequestList();  // requests that the player can still fulfill
  static int GetTimerHelpRequestCount() { return static_cast<int>(GetTimerHelpRequestList().size()); }
  static bool HasFulfilledRequest(const Hux::Zentro::Invite& request);  // whether the player can no longer help
  static void FulfillRequestLocal(Hux::Zentro::Invite& request);        // marks it as fulfilled, only on this device
  static void FulfillAllTimerHelpRequests();  // calls OnInviteAccepted only once, with currentInvite
  static std::vector<std::string> GetTimerHelpRequestsSentList();  // ids of the player's own requests
  static int GetTimerHelpRequestsSentCount() { return static_cast<int>(GetTimerHelpRequestsSentList().size()); }
  static Invite GetTimerHelpSentForBuilding(std::string_view entityId);
  static void RemoveTimerHelp(std::string_view entityId, Callback callback = {});  // withdraws the building's request

 private:
  static void Accept(const Invite& invite);
};
