#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"
#include "client/sdk/rewards/Buff.h"
#include "client/sdk/social/AlliancesAPI.h"
#include "client/sdk/social/AlliancesDB.h"

namespace Hux::Zentro {

struct URLRequest;

// Holds the player's alliance and search results in DB, asks the backend for changes, and reports what others have done
// in the alliance:
//
//   Hub::Find<AlliancesManager>()->JoinAlliance(aid, {this, &SearchView::OnJoined});
//
// Callbacks receive the backend's error code or "", and the updated data. They are not called once the session has
// ended.
class AlliancesManager : public SubSystem, public Updatable {
 public:
  using AlliancePtr = AlliancesDB::AlliancePtr;
  using Callback = Action<const std::string&, const AlliancesDB&>;
  // Like Callback, but the second argument is the error's text for the player, or "" if there is none.
  using LocalizedCallback = Action<const std::string&, const std::string&, const AlliancesDB&>;

  AlliancesManager();
  ~AlliancesManager() override;
  static AlliancesManager* Instance();  // null if there is none; fast enough to call for everything on the map

  AlliancesDB DB;

  // ---- Events of the local player
  using AllianceLocalUserEventDel = Action<const AlliancePtr&>;
  AllianceLocalUserEventDel OnLocalUserJoined;
  AllianceLocalUserEventDel OnLocalUserLeft, OnLocalUserKicked;  // receive the alliance that the player was in
  AllianceLocalUserEventDel OnLocalUserPromoted, OnLocalUserDemoted, OnLocalUserUpdated;
  AllianceLocalUserEventDel OnLocalUserAllianceUpdated, OnLocalUserAllianceLevelUp;
  AllianceLocalUserEventDel OnLocalUserChangedAlliance;  // receives the new one; null if there is none

  // ---- Events of other members
  using AllianceEventDel = Action<const Alliance::Member&, const AlliancePtr&>;  // the member is null if unknown
  AllianceEventDel OnMemberJoined, OnMemberLeft, OnMemberKicked, OnMemberPromoted, OnMemberDemoted;
  AllianceEventDel OnMemberUpdated;  // receives a record without entitlements

  using ResourceChangeDel = Action<const ResourcesStatus&>;
  ResourceChangeDel OnResourceChange;  // receives the alliance's resources

  // ---- Any alliance
  void GetAllianceDetails(Id aid, Callback callback);               // stores them in DB
  void GetAllianceBuffs(Id aid, Action<const BuffList*> callback);  // receives null after an error
  void FindAlliances(const AllianceSearchData& search, Callback callback);
  // Finds only alliances that have room for another member.
  void FindAlliances(std::string_view name, std::string_view tag, std::string_view faction, std::string_view pubType,
                     bool exactMatch, std::int32_t maxResults, Callback callback);
  void FindRecommendedAlliances(const std::string& faction, const std::string& cid, Callback callback);

  // ---- Joining
  // Joins an alliance. While an earlier response is pending, only calls the callback, without an error.
  void JoinAlliance(Id aid, Callback callback) { Join(aid, /*allowSwitchAlliance=*/false, std::move(callback)); }
  // Like JoinAlliance, but leaves the current alliance first.
  void SwitchAlliance(Id aid, Callback callback) { Join(aid, /*allowSwitchAlliance=*/true, std::move(callback)); }
  void RequestJoinAlliance(Id aid, LocalizedCallback callback);
  void AutoJoinAlliance(LocalizedCallback callback);  // the backend chooses one
  void CreateAlliance(const AllianceCreateData& data, Callback callback);
  void CreateAllianceWithPricing(const AllianceCreateData& data, const GameStorePricing* pricing, Callback callback);

  // ---- The player's alliance
  void Refresh(Callback callback);    // fetches the whole alliance
  bool RefreshOnScreenEnter() const;  // whether a refresh is due
  void LeaveAlliance(Callback callback);
  void UpdateAlliance(const AllianceCreateData& data, Callback callback);
  void InviteJoinAlliance(Id uid, LocalizedCallback callback);
  void KickMember(Id uid, LocalizedCallback callback);
  void PromoteMember(Id uid, std::string_view rank, LocalizedCallback callback);
  void DemoteMember(Id uid, std::string_view rank, LocalizedCallback callback);
  void AssignOwner(Id uid, LocalizedCallback callback);

  // ---- Requests to the alliance's members
  void RequestMembers(std::string_view category, const Json& data, LocalizedCallback callback);
  // Asks all members for help of this category. `expiry`: time at which the request ends; 0: never.
  void SendRequestToAll(Id aid, std::string_view category, std::int32_t expiry, const Json& data, Callback callback);
  void RequestItemHelp(Id aid, std::string_view itemId, Callback callback);
  bool CanIssueItemRequest() const;
  bool HasPendingItemRequest(Id uid) const;  // whether this member has asked for an item, as far as the client knows

  // ---- Updates of the player's alliance
  void OnResourcesUpdate(const Json& update);  // `update`: data of a single resource
  void UpdateUserProfiles() const;
  // Sets the alliance in a member's profile, if the profile is cached. `remove`: the member no longer belongs to any.
  void UpdateUserProfile(Id uid, bool remove) const;

  // ---- For developers
  static void PrintHashTable(std::string_view title, const Json& data);  // writes the entries to the log
  // If the backend allows it:
  void Debug_RemoveSeasonBuffsFromAlliance(Id aid);
  void Debug_RemoveAllianceProbation(Id uid);

  // ---- For the hub
  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void OnEnteredForeground() override;
  void Update() override;

 private:
  using ReplyHandler = Action<const Json&>;
  enum class AfterError { Report, RefreshFirst };  // RefreshFirst: the player may have seen outdated data

  // Applies the data of a successful response before it calls the callback.
  OnReply ApplyThenCall(ReplyHandler applyReply, LocalizedCallback callback,
                        AfterError afterError = AfterError::Report);
  OnReply ApplyThenCall(ReplyHandler applyReply, Callback callback, AfterError afterError = AfterError::Report);
  ReplyHandler StoreAlliance();
  ReplyHandler StoreMember(Id uid);

  Id CurrentId() const { return DB.currentAlliance ? DB.currentAlliance->aid : Id::Null; }
  void Join(Id aid, bool allowSwitchAlliance, Callback callback);
  void OnAllianceData(Id previousAid, const Json& reply);
  void OnMembersUpdated(const Json& members);
  void UpdateToken();
  void ReconnectChat();
  void FetchBookmarks(Id previousAid) const;  // `previousAid`: the alliance before the change
  void FollowLink(const URLRequest& request);

  // ---- Push messages
  void OnUpdate(const Json& payload);
  void OnLevelUp(const Json& payload);
  void OnLocalJoin(const Json& payload);
  void OnJoin(const Json& payload);
  void OnLeave(const Json& payload);
  void OnLeft();
  void OnKick(const Json& payload);
  void OnPromote(const Json& payload);
  void OnDemote(const Json& payload);
  void HandleMemberUpdate(const Json& payload);
  void OnResources(const Json& payload);
  void OnBookmarkAdded(const Json& payload);
  void OnBookmarkDeleted(const Json& payload);
  void OnRank(const Json& payload, const AllianceLocalUserEventDel& localUserEvent,
              const AllianceEventDel& memberEvent);

  std::optional<AlliancesAPI> _api;
  std::int32_t LastRefresh = -1;  // time of the last refresh; -1: never
  std::int32_t nextUpdatePlayerActiveTime = 0;
  bool isJoining = false;
};

}  // namespace Hux::Zentro
