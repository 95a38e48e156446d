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

// Finds and answers the player's invitations and requests, by alliance, player or building. InvitesManager stores them.
// Functions that find none return null.
struct InviteManager {
  using Invite = std::shared_ptr<Hux::Zentro::Invite>;
  using Callback = Hux::Action<const std::string&, const std::string&>;  // gets error and text, as in InvitesManager

  // ---- To join an alliance
  static Invite GetInviteFromAlliance(std::int64_t aid);
  static bool HasInviteFromAlliance(std::int64_t aid) { return GetInviteFromAlliance(aid) != nullptr; }
  // Returns another player's request to join this alliance. Without an id, returns any of them.
  static Invite GetRequestFromAlliance(std::int64_t aid, std::string_view id = {});
  static Invite GetSentRequestToAlliance(std::int64_t aid);
  static bool HasSentRequestToAlliance(std::int64_t aid) { return GetSentRequestToAlliance(aid) != nullptr; }
  static bool HasSentInviteToPlayer(std::int64_t uid);
  static void AcceptInvite(std::int64_t aid);
  static bool IsFreeToJoin();  // whether the player may join or found an alliance; if not, shows why
  // Calls `onFree` if the player may join an alliance. Members of another one are first asked whether to switch.
  static void AskToLeave(const Hux::Action<>& onFree);
  static void AcceptRequest(std::int64_t aid, std::string_view id = {}) { Accept(GetRequestFromAlliance(aid, id)); }
  static Hux::Action<const Invite&> OnInviteAccepted;  // called after the backend's confirmation; null: several at once

  // ---- For help with a building
  static std::vector<Invite> GetTimerHelpRequestList();  // requests that the player can still fulfill
  static int GetTimerHelpRequestCount() { return static_cast<int>(GetTimerHelpRequestList().size()); }
  static void FulfillAllTimerHelpRequests();
  static std::vector<std::string> GetTimerHelpRequestsSentList();  // ids of the player's own requests
  static int GetTimerHelpRequestsSentCount() { return static_cast<int>(GetTimerHelpRequestsSentList().size()); }
  static Invite GetTimerHelpSentForBuilding(std::string_view entityId);
  static void RemoveTimerHelp(std::string_view entityId, Callback callback = {});  // once the building needs no help

 private:
  static void Accept(const Invite& invite);
};
