#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"
#include "client/sdk/rewards/Buff.h"
#include "client/sdk/social/AlliancesAPI.h"
#include "client/sdk/social/AlliancesDB.h"

namespace Hux::Zentro {

struct URLRequest;

// Holds the player's alliance, and those that he has searched for, in DB; asks the backend to change them, and tells
// what others have done there:
//
//   Hub::Find<AlliancesManager>()->JoinAlliance(aid, {this, &SearchView::OnJoined});
//
// A callback hears an error, as the backend names it, or "", and what is known then. Nobody hears anything once the
// session has ended.
class AlliancesManager : public SubSystem, public Updatable {
 public:
  using AlliancePtr = AlliancesDB::AlliancePtr;
  using Callback = Action<const std::string&, const AlliancesDB&>;
  // The same, and between them the error's text for the player, or "" where there is none.
  using LocalizedCallback = Action<const std::string&, const std::string&, const AlliancesDB&>;

  AlliancesManager();
  ~AlliancesManager() override;
  static AlliancesManager* Instance();  // null without one; for who asks for each thing on the map

  AlliancesDB DB;

  // ---- What has happened to the player of this device
  using AllianceLocalUserEventDel = Action<const AlliancePtr&>;
  AllianceLocalUserEventDel OnLocalUserJoined;
  AllianceLocalUserEventDel OnLocalUserLeft, OnLocalUserKicked;  // with the alliance that he was in
  AllianceLocalUserEventDel OnLocalUserPromoted, OnLocalUserDemoted, OnLocalUserUpdated;
  AllianceLocalUserEventDel OnLocalUserAllianceUpdated, OnLocalUserAllianceLevelUp;
  AllianceLocalUserEventDel OnLocalUserChangedAlliance;  // with the new one; null without

  // ---- And to other members. The first is null when nobody knew him.
  using AllianceEventDel = Action<const Alliance::Member&, const AlliancePtr&>;
  AllianceEventDel OnMemberJoined, OnMemberLeft, OnMemberKicked, OnMemberPromoted, OnMemberDemoted, OnMemberUpdated;

  using ResourceChangeDel = Action<const ResourcesStatus&>;
  ResourceChangeDel OnResourceChange;  // of the alliance

  // ---- Any alliance
  void GetAllianceDetails(Id aid, Callback callback);               // then DB has it
  void GetAllianceBuffs(Id aid, Action<const BuffList*> callback);  // null: nobody knows
  void FindAlliances(const AllianceSearchData& search, Callback callback);
  void FindRecommendedAlliances(const std::string& faction, const std::string& cid, Callback callback);

  // ---- To have one. While an answer to one of the first two is awaited, another does nothing and calls nobody.
  void JoinAlliance(Id aid, Callback callback) { Join(aid, false, std::move(callback)); }
  void SwitchAlliance(Id aid, Callback callback) { Join(aid, true, std::move(callback)); }  // from the player's own
  void RequestJoinAlliance(Id aid, LocalizedCallback callback);
  void AutoJoinAlliance(LocalizedCallback callback);  // one that suits him
  void CreateAlliance(const AllianceCreateData& data, Callback callback);
  void CreateAllianceWithPricing(const AllianceCreateData& data, const GameStorePricing* pricing, Callback callback);

  // ---- The player's own
  void Refresh(Callback callback);    // fetches all of it
  bool RefreshOnScreenEnter() const;  // it is time for that
  void LeaveAlliance(Callback callback);
  void UpdateAlliance(const AllianceCreateData& data, Callback callback);
  void InviteJoinAlliance(Id uid, LocalizedCallback callback);
  void KickMember(Id uid, LocalizedCallback callback);
  void PromoteMember(Id uid, std::string_view rank, LocalizedCallback callback);
  void DemoteMember(Id uid, std::string_view rank, LocalizedCallback callback);
  void AssignOwner(Id uid, LocalizedCallback callback);

  // ---- Asking its members
  void RequestMembers(std::string_view category, const Json& data, LocalizedCallback callback);
  // For help of that category, until `expiry`; 0: as long as it takes.
  void SendRequestToAll(Id aid, std::string_view category, std::int32_t expiry, const Json& data, Callback callback);
  void RequestItemHelp(Id aid, std::string_view itemId, Callback callback);
  bool CanIssueItemRequest() const;
  bool HasPendingItemRequest(Id uid) const;  // somebody in the alliance, as far as the player knows

  // ---- For developers, where the backend lets them
  void Debug_RemoveSeasonBuffsFromAlliance(Id aid);
  void Debug_RemoveAllianceProbation(Id uid);

  // ---- For the hub
  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void OnEnteredForeground() override;
  void Update() override;

 private:
  using Take = Action<const Json&>;
  enum class Refused { Tell, RefreshFirst };  // the latter where what the player saw may have been old

  // Takes a good answer over before the caller hears of it.
  OnAnswer Then(Take take, LocalizedCallback callback, Refused refused = Refused::Tell);
  OnAnswer Then(Take take, Callback callback, Refused refused = Refused::Tell);
  Take TakeAlliance();
  Take TakeMember(Id uid);

  Id CurrentId() const { return DB.currentAlliance ? DB.currentAlliance->aid : Id::Null; }
  void Join(Id aid, bool allowSwitchAlliance, Callback callback);
  void OnAllianceData(Id previous, const Json& reply);
  void OnMembersUpdated(const Json& members);
  void Reconnect();
  void UpdateUserProfile(Id uid, const AlliancePtr& alliance) const;  // null: he has none now
  void UpdateUserProfiles() const;
  void FetchBookmarks(Id previous) const;  // the alliance until now
  void FollowLink(const URLRequest& request);

  // ---- What others did, as the backend tells it
  void OnUpdate(const Json& payload);
  void OnLevelUp(const Json& payload);
  void OnLocalJoin(const Json& payload);
  void OnJoin(const Json& payload);
  void OnLeave(const Json& payload);
  void OnLeft();
  void OnKick(const Json& payload);
  void OnPromote(const Json& payload);
  void OnDemote(const Json& payload);
  void OnMemberNews(const Json& payload);
  void OnResources(const Json& payload);
  void OnBookmarkAdded(const Json& payload);
  void OnBookmarkDeleted(const Json& payload);
  void OnRank(const Json& payload, const AllianceLocalUserEventDel& local, const AllianceEventDel& other);

  std::optional<AlliancesAPI> _api;
  std::int32_t LastRefresh = -1;  // when; -1: never
  std::int32_t nextUpdatePlayerActiveTime = 0;
  bool isJoining = false;
};

}  // namespace Hux::Zentro
