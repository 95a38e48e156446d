/*
 * Keeps the local copy of the player's alliance in step with the backend. Requests that take a
 * Callback or LocalizedCallback reach the backend through ApplyThenCall, so a successful reply is
 * in DB before the caller hears of it. Push messages take a second route: the constructor binds
 * them to handlers that change DB or the bookmark cache and raise events for listeners. Both
 * routes can report the same change, so handlers must cope with data that is already applied.
 * Initialize has to run before any request because it creates _api, and Connect then fills DB from
 * the login data.
 */
#include "client/sdk/social/AlliancesManager.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/chat/ChatManager.h"
#include "client/sdk/chat/UserProfileManager.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/ProdderManager.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/sdk/services/URLManager.h"
#include "client/sdk/social/BookmarkManager.h"
#include "client/sdk/social/InvitesManager.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"

namespace Hux::Zentro {
namespace {

// Set by the constructor and cleared by the destructor; it does not own the manager.
AlliancesManager* manager = nullptr;

// Entries that are not tables are skipped, so the result can be shorter than the list in the
// reply.
AlliancesDB::Alliances ReadAlliances(const engine::Json& reply) {
  AlliancesDB::Alliances alliances;
  for (const engine::Json& alliance : reply["alliances"].Items()) {
    if (alliance.IsTable()) alliances.push_back(std::make_shared<Alliance>(alliance));
  }
  return alliances;
}

// For requests whose reply changes nothing in DB. ApplyThenCall calls its handler without a null
// check, so it needs a real function.
void IgnoreReply(const engine::Json&) {}

}  // namespace

AlliancesManager* AlliancesManager::Instance() { return manager; }

// Binds the push messages to their handlers. "local-join" is about the player entering an
// alliance, "join" about another member entering the player's; "update" carries the alliance's own
// data, "update_a" its resources.
AlliancesManager::AlliancesManager() {
  manager = this;
  On<Json>("update", &AlliancesManager::OnUpdate);
  On<Json>("level-up", &AlliancesManager::OnLevelUp);
  On<Json>("local-join", &AlliancesManager::OnLocalJoin);
  On<Json>("join", &AlliancesManager::OnJoin);
  On<Json>("leave", &AlliancesManager::OnLeave);
  On<Json>("kick", &AlliancesManager::OnKick);
  On<Json>("promote", &AlliancesManager::OnPromote);
  On<Json>("demote", &AlliancesManager::OnDemote);
  On<Json>("member-updated", &AlliancesManager::HandleMemberUpdate);
  On<Json>("update_a", &AlliancesManager::OnResources);
  On<Json>("bookmark-added", &AlliancesManager::OnBookmarkAdded);
  On<Json>("bookmark-deleted", &AlliancesManager::OnBookmarkDeleted);
}

AlliancesManager::~AlliancesManager() { manager = nullptr; }

void AlliancesManager::Initialize(const Config&) {
  _api.emplace(*Hub().ApiEndPoint());
  if (!Hub().URLManager) return;
  // Accepts a link only if FollowLink has a function to call for it. With just JumpToAlliance
  // configured, /alliances/42 is valid and /alliances/0 is not; with JumpToAllianceNav configured,
  // both are.
  const auto isValid = [](const URLRequest& request) {
    const AlliancesConfig& config = Hub().Config().AlliancesConfig;
    return config.JumpToAllianceNav || (config.JumpToAlliance && request.GetLong("aid") > 0);
  };
  Hub().URLManager->Register("/alliances/:aid", {this, &AlliancesManager::FollowLink}, isValid);
}

// Relies on the isValid check in Initialize: the else branch calls JumpToAllianceNav without
// testing it, since a link that gets there was accepted because that function is set.
void AlliancesManager::FollowLink(const URLRequest& request) {
  const AlliancesConfig& config = Hub().Config().AlliancesConfig;
  const std::int64_t aid = request.GetLong("aid");
  if (aid > 0 && config.JumpToAlliance) {
    config.JumpToAlliance(aid);
  } else {
    config.JumpToAllianceNav();
  }
}

// Rebuilds the state from the login data. The order matters: SetCurrentAlliance ignores invalid
// data, so the old alliance has to be cleared first or it would survive a login without one, and
// ApplyRanks needs both the members and the rank rules from SetConfig. If the login brings no
// config, the previous one stays in use.
void AlliancesManager::Connect() {
  const Json login = Dot::Object("alliance", Hub().LoginManager->LoginData());
  DB.ClearAlliance();
  DB.SetCurrentAlliance(login, /*keepExistingMembers=*/false);
  if (login["config"].IsTable()) DB.SetConfig(login["config"], login["set"]);
  DB.ApplyRanks();
  // Zero lies in the past, so the next Update may report the player as active at once.
  nextUpdatePlayerActiveTime = 0;
  SetState(SubSystemState::Connected);
}

void AlliancesManager::Disconnect(bool) {
  DB.ClearAllAlliances();
  // Makes RefreshOnScreenEnter return true even in the second of the last refresh, as the time
  // then compared is LastRefresh - 1.
  DB.AllianceMinRefreshInterval = -1;
  isJoining = false;  // the response will be ignored
}

void AlliancesManager::OnEnteredForeground() {
  // Does not wait for the minimum interval that RefreshOnScreenEnter checks. The empty callback
  // means that a failed refresh goes unreported.
  if (State() == SubSystemState::Connected) Refresh([](const std::string&, const AlliancesDB&) {});
}

// ---- Requests

SubSystem::OnReply AlliancesManager::ApplyThenCall(ReplyHandler applyReply, LocalizedCallback callback,
                                                   AfterError afterError) {
  // InSession drops the reply once the session has ended, so neither DB nor the callback is
  // touched by a late response.
  return InSession([=, this](const std::string& error, const Json& reply) {
    if (error.empty()) {
      applyReply(reply);
      if (callback) callback("", "", DB);
      return;
    }
    // Copies the error and its text, because with RefreshFirst they are reported only after a
    // second round trip, when the reply they came from may be gone.
    const auto reportError = [=, this, text = std::string(reply.Text())] {
      if (callback) callback(error, text, DB);
    };
    if (afterError == AfterError::Report) return reportError();
    // The caller gets the error of its own request, whatever the refresh returns. Refresh itself
    // uses AfterError::Report, so a failing refresh does not start another one.
    Refresh([reportError](const std::string&, const AlliancesDB&) { reportError(); });
  });
}

// Adapts a callback without text to the overload above. The wrapper is never null even if the
// callback is, hence the check inside it.
SubSystem::OnReply AlliancesManager::ApplyThenCall(ReplyHandler applyReply, Callback callback, AfterError afterError) {
  const auto withoutText = [callback = std::move(callback)](const std::string& error, const std::string&,
                                                            const AlliancesDB& db) {
    if (callback) callback(error, db);
  };
  return ApplyThenCall(std::move(applyReply), LocalizedCallback(withoutText), afterError);
}

AlliancesManager::ReplyHandler AlliancesManager::StoreAlliance() {
  // CurrentId() is evaluated when the reply arrives and before OnAllianceData replaces the
  // alliance, so the two ids can be compared there.
  return [this](const Json& reply) { OnAllianceData(CurrentId(), reply); };
}

// Stores one member's record from a reply. The ranks are applied again because the record may
// carry a new rank, and with it other entitlements.
AlliancesManager::ReplyHandler AlliancesManager::StoreMember(Id uid) {
  return [this, uid](const Json& member) {
    if (DB.currentAlliance && member.IsTable()) DB.currentAlliance->UpdateMember(uid, member);
    DB.ApplyRanks();
  };
}

void AlliancesManager::GetAllianceDetails(Id aid, Callback callback) {
  // The player's own alliance is already in DB, so no request is sent and the callback runs before
  // this method returns.
  if (aid == CurrentId()) return callback("", DB);
  const auto applyReply = [this](const Json& reply) {
    DB.SetAlliance(reply["alliance"], reply["members"]);
    DB.ApplyRanks();
  };
  _api->GetAllianceDetails(aid, ApplyThenCall(applyReply, std::move(callback)));
}

void AlliancesManager::GetAllianceBuffs(Id aid, Action<const BuffList*> callback) {
  const auto onReply = [callback = std::move(callback)](const std::string& error, const Json& reply) {
    if (!error.empty()) return callback(nullptr);
    const auto* buffsManager = Hub().BuffsManager;
    BuffList buffs;
    for (const Json& buff : reply.Items()) {
      buffs.push_back(std::make_shared<Buff>(buff, "", buffsManager ? &buffsManager->DB() : nullptr));
    }
    // The list is a local variable: the pointer is valid only during the callback, which must copy
    // whatever it wants to keep.
    callback(&buffs);
  };
  _api->GetAllianceBuffs(aid, InSession(onReply));
}

// A successful search replaces the earlier results completely; after an error they stay as they
// were.
void AlliancesManager::FindAlliances(const AllianceSearchData& search, Callback callback) {
  const auto applyReply = [this](const Json& reply) {
    DB.searchResults = ReadAlliances(reply);
    DB.ApplyRanks();
  };
  _api->FindAlliances(search, ApplyThenCall(applyReply, std::move(callback)));
}

// Fills in the given criteria and leaves the other fields of AllianceSearchData at their defaults.
void AlliancesManager::FindAlliances(std::string_view name, std::string_view tag, std::string_view faction,
                                     std::string_view pubType, bool exactMatch, std::int32_t maxResults,
                                     Callback callback) {
  AllianceSearchData search;
  search.name = name;
  search.tag = tag;
  search.faction = faction;
  search.pubType = pubType;
  search.exactMatch = exactMatch;
  search.maxResults = maxResults;
  FindAlliances(search, std::move(callback));
}

// Answers from DB while the last result is still valid for the same faction and cid. With an
// expiry of 1000, a call at 999 is answered at once and a call at 1000 asks the backend. Just one
// search is remembered, so asking for c1, c2 and c1 again sends three requests.
void AlliancesManager::FindRecommendedAlliances(const std::string& faction, const std::string& cid, Callback callback) {
  const bool isSameSearch = DB.recommendedFaction == faction && DB.recommendedCid == cid;
  if (isSameSearch && DB.recommendedExpiry > Time::Now()) return callback("", DB);
  const auto applyReply = [this, faction, cid](const Json& reply) {
    DB.recommendedResults = ReadAlliances(reply);
    // An empty result gets the expiry 0, so that the next call asks again instead of repeating
    // "nothing found" until the backend's expiry.
    DB.SetRecommendedExpiryData(DB.recommendedResults.empty() ? 0 : Dot::Integer("expiry", reply), faction, cid);
    DB.ApplyRanks();
  };
  _api->FindRecommendedAlliances(faction, cid, ApplyThenCall(applyReply, std::move(callback)));
}

void AlliancesManager::Join(Id aid, bool allowSwitchAlliance, Callback callback) {
  // Sets the flag and tests its former value in one step. A second call while a join is pending
  // sends nothing and gets its callback at once with "", which therefore does not prove that the
  // player has joined.
  if (std::exchange(isJoining, true)) {
    if (callback) callback("", DB);
    return;
  }
  const OnReply handleReply = ApplyThenCall(StoreAlliance(), std::move(callback));
  _api->JoinAlliance(aid, allowSwitchAlliance,
                     InSession([this, handleReply](const std::string& error, const Json& reply) {
                       // Cleared after errors too, or no further join would be possible in this
                       // session, and before handleReply, so that the callback can already start
                       // another join.
                       isJoining = false;
                       handleReply(error, reply);
                     }));
}

void AlliancesManager::RequestJoinAlliance(Id aid, LocalizedCallback callback) {
  _api->RequestJoinAlliance(aid, ApplyThenCall(&IgnoreReply, std::move(callback)));
}

void AlliancesManager::AutoJoinAlliance(LocalizedCallback callback) {
  _api->AutoJoinAlliance(ApplyThenCall(StoreAlliance(), std::move(callback)));
}

void AlliancesManager::CreateAlliance(const AllianceCreateData& data, Callback callback) {
  // Under this setting the creation needs a price, which this method cannot supply; callers have
  // to use CreateAllianceWithPricing. No request is sent.
  if (Hub().Config().AlliancesConfig.gamestore_create_join_cost) return callback("missingPricing", DB);
  CreateAllianceWithPricing(data, nullptr, std::move(callback));
}

void AlliancesManager::CreateAllianceWithPricing(const AllianceCreateData& data, const GameStorePricing* pricing,
                                                 Callback callback) {
  _api->CreateAlliance(data, pricing, ApplyThenCall(StoreAlliance(), std::move(callback)));
}

void AlliancesManager::Refresh(Callback callback) {
  // The id is captured when the request is sent, because the handler clears the alliance before it
  // calls OnAllianceData. Read after that, it would be null, and every refresh would look like a
  // change of alliance. The clearing is needed because SetCurrentAlliance ignores invalid data: a
  // reply without an alliance must leave the player without one.
  const auto applyReply = [this, previousAid = CurrentId()](const Json& reply) {
    LastRefresh = Time::Now();
    DB.ClearAlliance();
    OnAllianceData(previousAid, reply);
  };
  _api->Refresh(ApplyThenCall(applyReply, std::move(callback)));
}

bool AlliancesManager::RefreshOnScreenEnter() const {
  // With a last refresh at 1000 and an interval of 300, a refresh is due from 1301 on. Before the
  // first refresh it is due at any time.
  return LastRefresh < 0 || Time::Now() > LastRefresh + DB.AllianceMinRefreshInterval;
}

void AlliancesManager::LeaveAlliance(Callback callback) {
  // OnLeft does nothing if the push message came first, but the token and the chat are renewed
  // here in either case, as OnLeave does not do so for the local player.
  const auto applyReply = [this](const Json&) {
    OnLeft();
    UpdateToken();
    ReconnectChat();
  };
  _api->LeaveAlliance(CurrentId(), ApplyThenCall(applyReply, std::move(callback), AfterError::RefreshFirst));
}

void AlliancesManager::UpdateAlliance(const AllianceCreateData& data, Callback callback) {
  const auto applyReply = [this](const Json& reply) {
    // Just the alliance's own data is read from this reply, so the known members have to be kept.
    DB.SetCurrentAlliance(reply["alliance"], /*keepExistingMembers=*/true);
  };
  _api->UpdateAlliance(CurrentId(), data, ApplyThenCall(applyReply, std::move(callback), AfterError::RefreshFirst));
}

void AlliancesManager::InviteJoinAlliance(Id uid, LocalizedCallback callback) {
  _api->InviteJoinAlliance(CurrentId(), uid,
                           ApplyThenCall(&IgnoreReply, std::move(callback), AfterError::RefreshFirst));
}

void AlliancesManager::KickMember(Id uid, LocalizedCallback callback) {
  // Changes DB without raising an event; OnMemberKicked comes from the push message handled by
  // OnKick.
  const auto applyReply = [this, uid](const Json&) {
    if (DB.currentAlliance) DB.currentAlliance->RemoveMember(uid);
  };
  _api->KickMember(CurrentId(), uid, ApplyThenCall(applyReply, std::move(callback), AfterError::RefreshFirst));
}

void AlliancesManager::PromoteMember(Id uid, std::string_view rank, LocalizedCallback callback) {
  _api->PromoteMember(CurrentId(), uid, rank,
                      ApplyThenCall(StoreMember(uid), std::move(callback), AfterError::RefreshFirst));
}

void AlliancesManager::DemoteMember(Id uid, std::string_view rank, LocalizedCallback callback) {
  _api->DemoteMember(CurrentId(), uid, rank,
                     ApplyThenCall(StoreMember(uid), std::move(callback), AfterError::RefreshFirst));
}

void AlliancesManager::AssignOwner(Id uid, LocalizedCallback callback) {
  // Handing over ownership changes two members, so the reply has a record for the new owner and
  // one for the local player.
  const auto applyReply = [this, uid](const Json& reply) {
    StoreMember(uid)(reply["updatedTarget"]);
    StoreMember(Hub().LocalUserId())(reply["updatedUser"]);
  };
  _api->AssignOwner(CurrentId(), uid, ApplyThenCall(applyReply, std::move(callback), AfterError::RefreshFirst));
}

void AlliancesManager::RequestMembers(std::string_view category, const Json& data, LocalizedCallback callback) {
  _api->RequestMembers(CurrentId(), category, data,
                       ApplyThenCall(&IgnoreReply, std::move(callback), AfterError::RefreshFirst));
}

// The reply is treated like that of a join: as complete data of the player's alliance, members
// included.
void AlliancesManager::SendRequestToAll(Id aid, std::string_view category, std::int32_t expiry, const Json& data,
                                        Callback callback) {
  _api->SendRequestToAll(aid, category, expiry, data, ApplyThenCall(StoreAlliance(), std::move(callback)));
}

// The category is the one that HasPendingItemRequest looks for.
void AlliancesManager::RequestItemHelp(Id aid, std::string_view itemId, Callback callback) {
  SendRequestToAll(aid, "item_help", 0, Json::Table({{"id", itemId}}), std::move(callback));
}

// Needs at least one unit of the "item-requests" resource, and does not spend it.
bool AlliancesManager::CanIssueItemRequest() const {
  const auto* resources = Hub().ResourcesManager;
  return resources && resources->GetAmount("item-requests") > 0;
}

bool AlliancesManager::HasPendingItemRequest(Id uid) const {
  const auto* invites = Hub().InvitesManager;
  return invites && std::ranges::any_of(invites->sentRequests(), [&](const auto& request) {
           return request->category == "item_help" && request->sender == uid && request->GetExpiryCountdown() > 0;
         });
}

void AlliancesManager::Debug_RemoveSeasonBuffsFromAlliance(Id aid) {
  _api->Debug_RemoveSeasonBuffs(aid, [](const std::string&, const Json&) {});
}

// The reply is the member's record, so it is stored in the same way as after a promotion.
void AlliancesManager::Debug_RemoveAllianceProbation(Id uid) {
  const auto ignoreReply = [](const std::string&, const AlliancesDB&) {};
  _api->Debug_RemoveAllianceProbation(ApplyThenCall(StoreMember(uid), Callback(ignoreReply), AfterError::RefreshFirst));
}

void AlliancesManager::PrintHashTable(std::string_view title, const Json& data) {
  engine::log::Info("******[AlliancesStatus] {} data.Count={}", title, data.Size());
  for (const auto& [key, value] : data.Members()) engine::log::Info("      Entry: {} : {}", key, value.ToText());
}

// ---- Responses

void AlliancesManager::OnAllianceData(Id previousAid, const Json& reply) {
  // The new object starts without the old members, and AddMembers fills it from the same reply. If
  // the reply has no valid alliance, the current one stays.
  DB.SetCurrentAlliance(reply["alliance"], /*keepExistingMembers=*/false);
  if (DB.currentAlliance) DB.currentAlliance->AddMembers(reply["members"]);
  // The current interval is the fallback, so a reply without "amri" does not change it.
  DB.AllianceMinRefreshInterval = Dot::Integer("amri", reply, DB.AllianceMinRefreshInterval);
  DB.ApplyRanks();
  // Work that is due only if the player has entered, left or switched alliances. A refresh that
  // returns the same alliance skips it and so does not reconnect the chat. By now DB holds the new
  // alliance, its members and their entitlements, so listeners can read them.
  if (CurrentId() != previousAid) {
    engine::NotifyAll("AlliancesManager.OnLocalUserChangedAlliance", OnLocalUserChangedAlliance,
                      AlliancePtr(DB.currentAlliance));
    UpdateToken();
    ReconnectChat();
    FetchBookmarks(previousAid);
  }
  UpdateUserProfiles();
}

// Requests the push socket's address again, because it depends on the alliance.
void AlliancesManager::UpdateToken() {
  if (Hub().ProdderManager) Hub().ProdderManager->UpdateToken();
}

// The chat rooms depend on the alliance and the player's rank in it.
void AlliancesManager::ReconnectChat() {
  if (Hub().ChatManager) Hub().ChatManager->Reconnect();
}

// Without an alliance, or with `remove`, the profile gets a null id, an empty tag and a null
// pointer, which erases what it showed before.
void AlliancesManager::UpdateUserProfile(Id uid, bool remove) const {
  const auto* profiles = Hub().UserProfileManager;
  const auto profile = profiles ? profiles->GetCachedProfile(uid) : nullptr;
  if (!profile) return;
  const AlliancePtr alliance = remove ? nullptr : DB.currentAlliance;
  profile->UpdateAllianceData(alliance ? alliance->aid : Id::Null, alliance ? alliance->tag : "", alliance);
}

void AlliancesManager::UpdateUserProfiles() const {
  if (!DB.currentAlliance) return;
  for (const auto& member : DB.currentAlliance->members()) UpdateUserProfile(member->uid, /*remove=*/false);
}

// Drops the bookmarks of the former alliance in any case, but fetches new ones only if there is an
// alliance now.
void AlliancesManager::FetchBookmarks(Id previousAid) const {
  if (!Hub().BookmarkManager) return;
  Hub().BookmarkManager->RemoveAllFromCache(previousAid.Value());
  if (CurrentId().Valid()) Hub().BookmarkManager->FetchBookmarks(CurrentId().Value());
}

// Regularly reports to the backend that the player is active. The reply updates the other members.
void AlliancesManager::Update() {
  if (!DB.currentAlliance || Time::Now() < nextUpdatePlayerActiveTime) return;
  const auto& interval = Hub().Config().AlliancesConfig.ActiveInterval;
  const std::int32_t seconds = interval ? interval() : 0;
  // Checked before the next time is set: if the interval or the local member is missing, the next
  // Update tries again instead of waiting.
  if (seconds <= 0 || !DB.currentAlliance->GetLocalMember()) return;
  // At least a minute passes between reports: an interval of 20 becomes 60, while 300 stays 300.
  // The time is set before sending, so a slow or failed request is not repeated on every Update.
  nextUpdatePlayerActiveTime = Time::Now() + std::max(seconds, 60);
  _api->UpdateMemberActive(CurrentId(), InSession([this](const std::string& error, const Json& members) {
                             if (error.empty()) OnMembersUpdated(members);
                           }));
}

void AlliancesManager::OnMembersUpdated(const Json& members) {
  // Holds the alliance for the whole loop, since a listener called in it could change
  // DB.currentAlliance.
  const AlliancePtr alliance = DB.currentAlliance;
  if (!alliance) return;
  for (const auto& [uid, member] : members.Members()) {
    if (!member.IsTable()) {
      engine::log::Error("allianceMember.Value == null");
      continue;
    }
    // The keys of the reply are member ids in text form. A null result means that there is no such
    // member to update, and no event is raised.
    const Alliance::Member updatedMember = alliance->UpdateMember(Id(Json(uid)), member);
    if (updatedMember) engine::NotifyAll("AlliancesManager.OnMemberUpdated", OnMemberUpdated, updatedMember, alliance);
  }
  // Once for all members, after the loop, so the listeners above run before the entitlements are
  // set again.
  DB.ApplyRanks();
}

// ---- Pushes

void AlliancesManager::OnUpdate(const Json& payload) {
  // The event follows even if the payload was invalid and DB is unchanged, so listeners must not
  // take it as proof of a difference.
  DB.SetCurrentAlliance(payload["alliance"], /*keepExistingMembers=*/true);
  engine::NotifyAll("AlliancesManager.OnLocalUserAllianceUpdated", OnLocalUserAllianceUpdated,
                    AlliancePtr(DB.currentAlliance));
}

// Listeners hear of the update first and of the new level second.
void AlliancesManager::OnLevelUp(const Json& payload) {
  OnUpdate(payload);
  engine::NotifyAll("AlliancesManager.OnLocalUserAllianceLevelUp", OnLocalUserAllianceLevelUp,
                    AlliancePtr(DB.currentAlliance));
}

// Does the same work as OnAllianceData for a new alliance, but reports OnLocalUserJoined, and does
// so last, when members, ranks and profiles are in place. The former alliance is not known here,
// hence the null id for the bookmarks.
void AlliancesManager::OnLocalJoin(const Json& payload) {
  DB.SetCurrentAlliance(payload["alliance"], /*keepExistingMembers=*/false);
  if (DB.currentAlliance) DB.currentAlliance->AddMembers(payload["members"]);
  DB.ApplyRanks();
  UpdateToken();
  ReconnectChat();
  UpdateUserProfiles();
  FetchBookmarks(Id::Null);
  engine::NotifyAll("AlliancesManager.OnLocalUserJoined", OnLocalUserJoined, AlliancePtr(DB.currentAlliance));
}

// A member already known from a response is not added twice, but the event is raised again.
void AlliancesManager::OnJoin(const Json& payload) {
  const AlliancePtr alliance = DB.currentAlliance;
  const Alliance::Member member = alliance ? alliance->AddMember(payload["member"]) : nullptr;
  if (!member) return;
  DB.ApplyRanks();
  UpdateUserProfile(member->uid, /*remove=*/false);
  engine::NotifyAll("AlliancesManager.OnMemberJoined", OnMemberJoined, member, alliance);
}

void AlliancesManager::OnLeave(const Json& payload) {
  const AlliancePtr alliance = DB.currentAlliance;
  // Messages about another alliance are ignored; the player may have switched since they were
  // sent.
  if (!alliance || Dot::ZentroId("aid", payload) != alliance->aid || !payload["member"].IsTable()) return;
  // A temporary record, needed just for the id and to tell whether it is the local player.
  // Listeners get the stored member that RemoveMember returns.
  const AllianceMember member(payload["member"]);
  if (member.IsLocal()) return OnLeft();
  UpdateUserProfile(member.uid, /*remove=*/true);
  engine::NotifyAll("AlliancesManager.OnMemberLeft", OnMemberLeft, alliance->RemoveMember(member.uid), alliance);
}

// Called for the response to the player's request as well as for the push message, in any order.
void AlliancesManager::OnLeft() {
  // Takes the alliance out of DB in one step, so a second call finds null and the event is raised
  // once. The local pointer keeps the object alive for the listeners.
  const AlliancePtr alliance = std::exchange(DB.currentAlliance, nullptr);
  if (!alliance) return;
  UpdateUserProfile(Hub().LocalUserId(), /*remove=*/true);
  engine::NotifyAll("AlliancesManager.OnLocalUserLeft", OnLocalUserLeft, alliance);
}

void AlliancesManager::OnKick(const Json& payload) {
  const AlliancePtr alliance = DB.currentAlliance;
  if (!alliance || !payload["member"].IsTable()) return;
  const AllianceMember member(payload["member"]);
  UpdateUserProfile(member.uid, /*remove=*/true);
  if (!member.IsLocal())
    return engine::NotifyAll("AlliancesManager.OnMemberKicked", OnMemberKicked, alliance->RemoveMember(member.uid),
                             alliance);
  // Raised while DB still holds the alliance; after the clearing, the second event tells listeners
  // with a null pointer that there is none now.
  engine::NotifyAll("AlliancesManager.OnLocalUserKicked", OnLocalUserKicked, alliance);
  DB.ClearAlliance();
  UpdateToken();
  engine::NotifyAll("AlliancesManager.OnLocalUserChangedAlliance", OnLocalUserChangedAlliance, AlliancePtr());
}

void AlliancesManager::OnPromote(const Json& payload) { OnRank(payload, OnLocalUserPromoted, OnMemberPromoted); }
void AlliancesManager::OnDemote(const Json& payload) { OnRank(payload, OnLocalUserDemoted, OnMemberDemoted); }

// Shared by promotions and demotions, which differ just in the events they raise. A record for an
// unknown member is dropped silently.
void AlliancesManager::OnRank(const Json& payload, const AllianceLocalUserEventDel& localUserEvent,
                              const AllianceEventDel& memberEvent) {
  const AlliancePtr alliance = DB.currentAlliance;
  const Json& data = payload["member"];
  const Alliance::Member member = alliance && data.IsTable() ? alliance->UpdateMember(Id(data["uid"]), data) : nullptr;
  if (!member) return;
  // Before the events, so that listeners already see the entitlements of the new rank.
  DB.ApplyRanks();
  if (!member->IsLocal())
    return engine::NotifyAll("AlliancesManager.OnMemberPromoted or OnMemberDemoted", memberEvent, member, alliance);
  ReconnectChat();
  engine::NotifyAll("AlliancesManager.OnLocalUserPromoted or OnLocalUserDemoted", localUserEvent, alliance);
}

void AlliancesManager::HandleMemberUpdate(const Json& payload) {
  const AlliancePtr alliance = DB.currentAlliance;
  const Json& data = payload["member"];
  if (!alliance || !data.IsTable()) return;
  // A separate record built from the message. Listeners get this one and not the stored member, so
  // the event is raised even for somebody who is not in the member list.
  const auto member = std::make_shared<AllianceMember>(data);
  alliance->UpdateMember(member->uid, data);
  DB.ApplyRanks();
  if (member->IsLocal()) return engine::NotifyAll("AlliancesManager.OnLocalUserUpdated", OnLocalUserUpdated, alliance);
  engine::NotifyAll("AlliancesManager.OnMemberUpdated", OnMemberUpdated, member, alliance);
}

// Accepts one resource as a table or several as a list, and raises a single event after all of
// them are applied.
void AlliancesManager::OnResources(const Json& payload) {
  if (payload.IsTable()) OnResourcesUpdate(payload);
  for (const Json& update : payload.Items()) OnResourcesUpdate(update);
  if (const AlliancePtr alliance = DB.currentAlliance)
    engine::NotifyAll("AlliancesManager.OnResourceChange", OnResourceChange, alliance->resourcesStatus);
}

// Needs a current alliance, as its resourcesStatus is what gets changed; otherwise it logs an
// error. It raises no event, which is up to the caller.
void AlliancesManager::OnResourcesUpdate(const Json& update) {
  if (!DB.currentAlliance) return engine::log::Error("OnResourcesUpdate _db.currentAlliance == null");
  ResourcesManager::UpdateResource(DB.currentAlliance->resourcesStatus, update);
}

void AlliancesManager::OnBookmarkAdded(const Json& payload) {
  if (!DB.currentAlliance || !Hub().BookmarkManager || !payload.IsTable()) return;
  Hub().BookmarkManager->AddBookmark(CurrentId().Value(), payload);
}

// Here the payload is the bookmark's key as plain text, whereas OnBookmarkAdded receives a table.
void AlliancesManager::OnBookmarkDeleted(const Json& payload) {
  if (!DB.currentAlliance || !Hub().BookmarkManager || payload.Text().empty()) return;
  Hub().BookmarkManager->RemoveFromCache(CurrentId().Value(), payload.Text());
}

}  // namespace Hux::Zentro
