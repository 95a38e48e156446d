#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"
#include "client/sdk/social/Invite.h"

namespace Hux::Zentro {

struct InviteManagerConfig;

// Holds invitations and requests for help, sent and received, and answers them:
//
//   Hub::Find<InvitesManager>()->Accept(invite->id, {this, &InviteRow::OnAccepted});
//
// Screens should store an id, and call GetInvite whenever they render. Callbacks receive the backend's error code or
// "", and its text for the player, if there is one. If an answer fails, the lists are refreshed before the callback.
// Callbacks are not called once the session has ended.
class InvitesManager : public SubSystem, public Updatable {
 public:
  using InvitePtr = std::shared_ptr<Invite>;
  using Invites = std::vector<InvitePtr>;
  using Callback = Action<const std::string&, const std::string&>;
  using AcceptCallback = Action<const std::string&, const std::string&, const Json&>;  // also receives the response

  // ---- Lists, in order of arrival
  const Invites& invites() const { return _invites; }    // received
  const Invites& requests() const { return _requests; }  // received
  const Invites& sentInvites() const { return _sentInvites; }
  const Invites& sentRequests() const { return _sentRequests; }
  InvitePtr GetInvite(std::string_view inviteId) const;  // from any list; null if there is none
  InvitePtr GetInvite(Id uid) const;                     // the first invite that this player has not answered

  // ---- Events
  using InviteInfoDel = Action<const InvitePtr&>;  // receives the latest record, even if the invite was just removed
  InviteInfoDel OnInviteAdded, OnInviteAccepted, OnInviteRejected, OnInviteRemoved, OnInviteUpdated;
  Action<const InvitesManager&> OnInvitesRefreshed;  // all lists have been replaced
  Action<const std::vector<RedeemerItem>&> onAcceptRewards;

  // ---- Rules
  std::int32_t MaxHelpsPerRequest() const { return _maxHelpsPerRequest; }
  const InvitesConfig* GetConfig(std::string_view category, std::string_view type) const;  // null if there is none
  std::int32_t GetTimeout(std::string_view category, std::string_view type) const;         // in seconds
  std::int32_t CalculateTimestamp(const Invite& invite) const;                             // when the invite was sent
  // Whether others may send the player invites of this category and type.
  bool InvitePrivacySetting(std::string_view category, std::string_view type) const;

  // ---- The lists on this device
  InvitePtr CreateInviteObj(const Json& table) const;
  InvitePtr AddInvite(const Json& table);      // null if the data is invalid or the category is unknown
  bool UpdateInvite(const InvitePtr& invite);  // returns whether the invite was there
  // Returns whether the invite was there.
  bool RemoveInvite(std::string_view inviteId) { return RemoveFromLists(inviteId) != nullptr; }
  void RemoveInvites(const std::vector<std::string>& inviteIds);
  void ClearInvites();
  void OnInviteData(const Json& data);  // data from the login or a refresh
  // Returns the IDs of all invites of this type and category in `list`, except for the latest `max` - 1. The latest
  // ones come first.
  static std::vector<std::string> FindInviteToRemove(const Invites& list, std::string_view type,
                                                     std::string_view category, std::int32_t max);
  // Removes the oldest invites of this type and category from each list, to make room for one more within
  // InvitesConfig::max.
  void PruneInvites(std::string_view type, std::string_view category);

  // ---- Requests to the backend
  void Refresh(Callback callback = {});
  bool RefreshOnScreenEnter() const;  // whether a refresh is due
  void Accept(const std::string& inviteId, AcceptCallback callback) { AcceptList({inviteId}, std::move(callback)); }
  void AcceptList(const std::vector<std::string>& inviteIds, AcceptCallback callback);
  void Reject(const std::string& inviteId, Callback callback) { RejectList({inviteId}, std::move(callback)); }
  void RejectList(const std::vector<std::string>& inviteIds, Callback callback);
  void RejectAllOfCategory(std::string_view category, Callback callback);  // invitations, not requests
  void UpdatePrivacy(std::string_view category, bool allowInv, bool allowReq, Callback callback);
  void RemoveInvite(const Json& invite, Callback callback);  // `invite`: its data, or a part of it such as {"_id": id}

  // For other requests that also answer invitations: the data to send, and the handler for the response.
  Json BuildAnswerInviteData(const std::vector<std::string>& inviteIds) const;
  void AcceptResponse(const std::string& error, const std::string& localizedError, const Json& result,
                      const AcceptCallback& callback);

  // ---- For the hub
  InvitesManager();
  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void OnEnteredForeground() override;
  void Update() override;

 private:
  // Receives an error, its localized text, and the response.
  using ReplyHandler = Action<const std::string&, const std::string&, const Json&>;
  void SendRequest(std::string_view path, const Json& data, ReplyHandler onReply);
  void RemoveAnswered(const Json& result);
  void RefreshAfter(const std::string& error, const Action<>& callback);

  std::array<Invites*, 4> Lists() { return {&_invites, &_requests, &_sentInvites, &_sentRequests}; }
  InvitePtr* Find(std::string_view inviteId);            // returns the invite's entry in its list, or null
  InvitePtr RemoveFromLists(std::string_view inviteId);  // returns the removed invite, or null
  void StorePrivacySettings(const Json& settings);

  // ---- Push messages
  void OnRefresh(const Json&) { triggerRefresh = true; }
  void OnNew(const Json& payload);
  void OnAccept(const Json& payload) { OnAnswered(payload, OnInviteAccepted); }
  void OnReject(const Json& payload) { OnAnswered(payload, OnInviteRejected); }
  void OnAnswered(const Json& payload, const InviteInfoDel& answered);
  void OnRemove(const Json& payload);
  void OnRemoveTarget(const Json& payload);
  void OnUpdated(const Json& payload);

  const InviteManagerConfig* _config = nullptr;
  std::map<std::string, InvitesDB, std::less<>> invitesDB;  // by category
  Invites _invites, _requests, _sentInvites, _sentRequests;
  std::map<std::string, bool, std::less<>> privacySettings;  // by "category.type"
  std::int32_t _maxHelpsPerRequest = 1;
  std::int32_t InvitesMinRefreshInterval = 300;  // in seconds
  std::int32_t LastRefresh = -1;                 // time of the last refresh; -1: never
  bool triggerRefresh = false;
};

}  // namespace Hux::Zentro
