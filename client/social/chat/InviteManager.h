#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"

namespace Hux::Zentro {
struct Invite;
}

// What the player's invitations and requests say of an alliance, a player or a building, and what he does with them.
// It keeps none itself: InvitesManager has them. Null: there is none.
struct InviteManager {
  using Invite = std::shared_ptr<Hux::Zentro::Invite>;
  using Callback = Hux::Action<const std::string&, const std::string&>;  // as for InvitesManager

  // ---- To join an alliance
  static Invite GetInviteFromAlliance(std::int64_t aid);
  static bool HasInviteFromAlliance(std::int64_t aid) { return GetInviteFromAlliance(aid) != nullptr; }
  // Of somebody who would like to come into it: the one of that id, or any.
  static Invite GetRequestFromAlliance(std::int64_t aid, std::string_view id = {});
  static Invite GetSentRequestToAlliance(std::int64_t aid);
  static bool HasSentRequestToAlliance(std::int64_t aid) { return GetSentRequestToAlliance(aid) != nullptr; }
  static bool HasSentInviteToPlayer(std::int64_t uid);
  static void AcceptInvite(std::int64_t aid);
  static bool IsFreeToJoin();  // another alliance now, or to found one; he hears why not
  static void AskToLeave(const Hux::Action<>& onFree);  // his own alliance, if he has one, for another
  static void AcceptRequest(std::int64_t aid, std::string_view id = {}) { Accept(GetRequestFromAlliance(aid, id)); }
  static Hux::Action<const Invite&> OnInviteAccepted;  // once the backend agrees; null: several at once

  // ---- For help with a building
  static std::vector<Invite> GetTimerHelpRequestList();  // of members whom the player can still help
  static int GetTimerHelpRequestCount() { return static_cast<int>(GetTimerHelpRequestList().size()); }
  static void FulfillAllTimerHelpRequests();
  static std::vector<std::string> GetTimerHelpRequestsSentList();  // the ids of his own
  static int GetTimerHelpRequestsSentCount() { return static_cast<int>(GetTimerHelpRequestsSentList().size()); }
  static Invite GetTimerHelpSentForBuilding(std::string_view entityId);
  static void RemoveTimerHelp(std::string_view entityId, Callback callback = {});  // it needs none any more

 private:
  static void Accept(const Invite& invite);
};
