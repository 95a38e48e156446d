/*
 * Keeps the local player's invitations and requests in four lists, split by type and by whether
 * the player sent them. Login data, refreshes and push messages all enter through AddInvite, which
 * replaces a known record or appends a new one. Outgoing calls go through SendRequest, and their
 * replies update the lists before the caller's callback runs. The backend's limits live in
 * invitesDB and must be stored before the invites they apply to. Initialize has to come before any
 * record is created, because the mapping of categories to record types is read from the
 * configuration.
 */
#include "client/sdk/social/InvitesManager.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/social/AlliancesAPI.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"

namespace Hux::Zentro {
namespace {

// For example "friend_join" and "inv" give "friend_join.inv". The backend's keys are stored
// unchanged, so lookups must use exactly this form.
std::string PrivacyKey(std::string_view category, std::string_view type) {
  return std::string(category).append(".").append(type);
}

}  // namespace

InvitesManager::InvitesManager() {
  On<Json>("refresh", &InvitesManager::OnRefresh);
  // Both types share a handler because AddInvite picks the list from the payload's own type.
  On<Json>("inv", &InvitesManager::OnNew);
  On<Json>("req", &InvitesManager::OnNew);
  On<Json>("accept", &InvitesManager::OnAccept);
  On<Json>("reject", &InvitesManager::OnReject);
  On<Json>("remove", &InvitesManager::OnRemove);
  On<Json>("remove-target", &InvitesManager::OnRemoveTarget);
  On<Json>("updated", &InvitesManager::OnUpdated);
  On<Json>("privacy-changed", &InvitesManager::StorePrivacySettings);
}

// Only a pointer is kept, so the configuration must outlive its use here.
void InvitesManager::Initialize(const Config& config) { _config = &config.InvitesConfig; }

void InvitesManager::Connect() {
  // The lists are filled before the state changes, so whoever reacts to Connected finds them
  // ready.
  OnInviteData(Hub().LoginManager->LoginData());
  SetState(SubSystemState::Connected);
}

void InvitesManager::Disconnect(bool) {
  ClearInvites();
  // OnInviteData keeps the old interval if the data has none, so without this reset one session's
  // value would carry over to the next. At -1, RefreshOnScreenEnter finds a refresh due at once.
  InvitesMinRefreshInterval = -1;
}

void InvitesManager::OnEnteredForeground() {
  if (State() == SubSystemState::Connected) Refresh();
}

void InvitesManager::Update() {
  // Refresh clears the flag before it sends, so one trigger leads to one request and not to one
  // per update.
  if (triggerRefresh) Refresh();
}

// ---- The lists

InvitesManager::InvitePtr* InvitesManager::Find(std::string_view inviteId) {
  // Returns the address of the list's own slot, which lets UpdateInvite swap the record in place.
  // It is valid only until that list changes.
  for (Invites* list : Lists()) {
    const auto found = std::ranges::find(*list, inviteId, [](const InvitePtr& each) { return each->id; });
    if (found != list->end()) return &*found;
  }
  return nullptr;
}

InvitesManager::InvitePtr InvitesManager::GetInvite(std::string_view inviteId) const {
  // The cast only lets this share the search with Find; nothing is modified. The result is a copy
  // of the shared pointer, so the record survives its removal from the lists.
  const InvitePtr* found = const_cast<InvitesManager*>(this)->Find(inviteId);
  return found ? *found : nullptr;
}

// Finds the first invite that this player has yet to answer, in the order of Lists().
InvitesManager::InvitePtr InvitesManager::GetInvite(Id uid) const {
  for (const Invites* list : const_cast<InvitesManager*>(this)->Lists()) {
    const auto found =
        engine::FindIf(*list, [&](const InvitePtr& each) { return engine::Contains(each->remainingTargets, uid); });
    if (found) return found;
  }
  return nullptr;
}

// Works back from the expiry to the time of sending: an invite that expires at 10000 with a
// timeout of 3600 was sent at 6400.
std::int32_t InvitesManager::CalculateTimestamp(const Invite& invite) const {
  return invite.expiry - GetTimeout(invite.category, invite.type);
}

InvitesManager::InvitePtr InvitesManager::CreateInviteObj(const Json& table) const {
  const std::string category = Dot::String("c", table);
  // Only builds the record; adding it to a list is up to the caller. An unknown category falls
  // back to a plain Invite, with an error in the log unless the category is empty.
  if (const auto makeInvite = engine::FindByKey(_config->InviteTypeMapping, category)) return makeInvite(table);
  if (!category.empty())
    engine::log::Error("InvitesManager: invalid category {} used to create invite object!", category);
  return std::make_shared<Invite>(table);
}

InvitesManager::InvitePtr InvitesManager::AddInvite(const Json& table) {
  if (!table.IsTable()) return nullptr;
  const InvitePtr invite = CreateInviteObj(table);
  // A known ID keeps its list and position, even without a config. Only new invites need one, and
  // those without it are dropped with a null result.
  if (UpdateInvite(invite)) return invite;
  if (!GetConfig(invite->category, invite->type)) return nullptr;
  // Whatever is not an invitation counts as a request. InvitesDB stores configs for just these two
  // types, so no third one gets past the check above.
  const bool isInvitation = invite->type == Invite::kInvitation;
  Invites& sentList = isInvitation ? _sentInvites : _sentRequests;
  Invites& receivedList = isInvitation ? _invites : _requests;
  (invite->IsFromLocal() ? sentList : receivedList).push_back(invite);
  return invite;
}

bool InvitesManager::UpdateInvite(const InvitePtr& invite) {
  InvitePtr* oldInvite = Find(invite->id);
  if (oldInvite) *oldInvite = invite;
  return oldInvite != nullptr;
}

InvitesManager::InvitePtr InvitesManager::RemoveFromLists(std::string_view inviteId) {
  // Takes a pointer first, both to keep the record alive for the caller's event and to compare
  // against. An unknown ID gives null, which matches nothing because the lists hold no null
  // entries.
  const InvitePtr invite = GetInvite(inviteId);
  for (Invites* list : Lists()) std::erase(*list, invite);
  return invite;
}

void InvitesManager::RemoveInvites(const std::vector<std::string>& inviteIds) {
  for (const std::string& id : inviteIds) RemoveInvite(id);
}

void InvitesManager::ClearInvites() {
  for (Invites* list : Lists()) list->clear();
}

std::vector<std::string> InvitesManager::FindInviteToRemove(const Invites& list, std::string_view type,
                                                            std::string_view category, std::int32_t max) {
  std::vector<std::string> ids;
  std::int32_t count = 0;
  // AddInvite appends, so going backwards meets the latest additions first and the older ones are
  // selected. Only matches of both type and category are counted, as a list mixes categories.
  for (const InvitePtr& each : list | std::views::reverse) {
    if (each->type == type && each->category == category && ++count >= max) ids.push_back(each->id);
  }
  return ids;
}

void InvitesManager::PruneInvites(std::string_view type, std::string_view category) {
  const InvitesConfig* config = GetConfig(category, type);
  if (!config) return;
  const bool isInvitation = type == Invite::kInvitation;
  // Sent and received invites are counted apart. The IDs are collected as copies before anything
  // is removed, so no list changes while it is being walked.
  for (Invites* list : {isInvitation ? &_sentInvites : &_sentRequests, isInvitation ? &_invites : &_requests}) {
    RemoveInvites(FindInviteToRemove(*list, type, category, config->max));
  }
}

void InvitesManager::OnInviteData(const Json& data) {
  _maxHelpsPerRequest = Dot::Integer("invite_max_helps", data, _maxHelpsPerRequest);
  // The limits come first because AddInvite drops a new invite whose category and type have no
  // config. Categories that the data leaves out keep their earlier limits.
  for (const auto& [category, limits] : data["invitesDB"].Members()) {
    invitesDB.insert_or_assign(std::string(category), InvitesDB(limits));
  }
  for (const char* list : {"invites", "sentInvites"}) {
    // The names of these lists do not decide where an invite ends up: AddInvite sorts it by sender
    // and type. Nothing is removed here, so a caller that wants a fresh state clears the lists
    // first, as Refresh does.
    for (const Json& invite : data[list].Items()) AddInvite(invite);
  }
  InvitesMinRefreshInterval = Dot::Integer("imri", data, InvitesMinRefreshInterval);
  if (data["privacySettings"].IsTable()) {
    // This table is the full set, so old entries must go. StorePrivacySettings alone merges, which
    // suits the partial reply to UpdatePrivacy.
    privacySettings.clear();
    StorePrivacySettings(data["privacySettings"]);
  }
}

// ---- Rules

const InvitesConfig* InvitesManager::GetConfig(std::string_view category, std::string_view type) const {
  // The result points into invitesDB, so do not keep it across OnInviteData, which replaces the
  // entries.
  const auto* db = engine::FindByKey(invitesDB, category);
  return db ? engine::FindByKey(db->configs, type) : nullptr;
}

std::int32_t InvitesManager::GetTimeout(std::string_view category, std::string_view type) const {
  constexpr std::int32_t kWeek = 7 * Time::kSecondsPerDay;
  const InvitesConfig* config = GetConfig(category, type);
  return config ? config->expiry : kWeek;
}

bool InvitesManager::InvitePrivacySetting(std::string_view category, std::string_view type) const {
  const bool* setting = engine::FindByKey(privacySettings, PrivacyKey(category, type));
  // A setting that was never stored counts as allowed.
  return !setting || *setting;
}

void InvitesManager::StorePrivacySettings(const Json& settings) {
  for (const auto& [key, isAllowed] : settings.Members()) {
    // Skips values that are not booleans and leaves the earlier setting for that key in place.
    if (isAllowed.GetKind() == Json::Kind::Bool) privacySettings.insert_or_assign(std::string(key), isAllowed.Bool());
  }
}

// ---- Requests

void InvitesManager::SendRequest(std::string_view path, const Json& data, ReplyHandler onReply) {
  AlliancesAPI::Post(*Hub().ApiEndPoint(), path, data, InSession([=](const std::string& error, const Json& reply) {
    // Handlers receive the error, a text and the data. Success passes two empty strings and the
    // reply; failure passes the error, the reply's text and empty data, so a handler can process
    // the data without checking the error first.
    if (error.empty()) return onReply("", "", reply);
    onReply(error, std::string(reply.Text()), {});
  }));
}

void InvitesManager::Refresh(Callback callback) {
  // Cleared before sending, so that Update does not ask again while the reply is on its way.
  triggerRefresh = false;
  SendRequest("/invites/refresh", Json::Table(),
              [=, this](const std::string& error, const std::string& text, const Json& data) {
                // Set after a failure too, so the minimum interval also spaces out attempts that
                // fail.
                LastRefresh = Time::Now();
                if (error.empty()) {
                  // OnInviteData only adds and replaces, so without clearing, invites that the
                  // backend no longer lists would stay. After an error the old lists remain. The
                  // callback runs in both cases, after the listeners.
                  ClearInvites();
                  OnInviteData(data);
                  engine::NotifyAll("InvitesManager.OnInvitesRefreshed", OnInvitesRefreshed, *this);
                }
                if (callback) callback(error, text);
              });
}

bool InvitesManager::RefreshOnScreenEnter() const {
  // With a last refresh at 100 and an interval of 60, the next one is due from 161 on. A negative
  // LastRefresh makes it due immediately.
  return LastRefresh < 0 || Time::Now() > LastRefresh + InvitesMinRefreshInterval;
}

engine::Json InvitesManager::BuildAnswerInviteData(const std::vector<std::string>& inviteIds) const {
  Json answers = Json::List();
  for (const std::string& id : inviteIds) {
    const InvitePtr invite = GetInvite(id);
    // Invites that have left the lists in the meantime are skipped, so there can be fewer answers
    // than IDs, or none.
    if (!invite) continue;
    answers.Append(Json::Table({{"_id", id},
                                {"s_uid", invite->sender},
                                {"c", invite->category},
                                {"d", invite->data},
                                {"o_id", invite->organization}}));
  }
  return answers;
}

void InvitesManager::AcceptList(const std::vector<std::string>& inviteIds, AcceptCallback callback) {
  SendRequest("/invites/accept", Json::Table({{"api", 2}, {"invites", BuildAnswerInviteData(inviteIds)}}),
              [=, this](const std::string& error, const std::string& text, const Json& result) {
                AcceptResponse(error, text, result, callback);
              });
}

void InvitesManager::AcceptResponse(const std::string& error, const std::string& localizedError, const Json& result,
                                    const AcceptCallback& callback) {
  // Runs after an error as well, with the empty data from SendRequest. The answered invites are
  // gone before the reward listeners and the callback run.
  RemoveAnswered(result);
  engine::NotifyAll("InvitesManager.onAcceptRewards", onAcceptRewards, Dot::List<RedeemerItem>("acceptReward", result));
  RefreshAfter(error, [=] { callback(error, localizedError, result); });
}

void InvitesManager::RejectList(const std::vector<std::string>& inviteIds, Callback callback) {
  SendRequest("/invites/reject", Json::Table({{"api", 2}, {"invites", BuildAnswerInviteData(inviteIds)}}),
              [=, this](const std::string& error, const std::string& text, const Json& result) {
                RemoveAnswered(result);
                RefreshAfter(error, [=] { callback(error, text); });
              });
}

void InvitesManager::RejectAllOfCategory(std::string_view category, Callback callback) {
  std::vector<std::string> ids;
  // Covers received invitations only; requests of the same category stay unanswered.
  for (const InvitePtr& invite : _invites) {
    if (invite->category == category) ids.push_back(invite->id);
  }
  RejectList(ids, std::move(callback));
}

// Removes the invites that need no further answer.
void InvitesManager::RemoveAnswered(const Json& result) {
  for (const auto& [id, isGone] : result["remove"].Members()) {
    // The table maps invite IDs to flags: {"a": true, "b": false} removes a and keeps b. The event
    // is raised only for invites that were in a list.
    const InvitePtr removedInvite = isGone.Bool() ? RemoveFromLists(id) : nullptr;
    if (removedInvite) engine::NotifyAll("InvitesManager.OnInviteRemoved", OnInviteRemoved, removedInvite);
  }
}

// After an error, refreshes the lists before it calls back, because the player may have seen outdated data.
void InvitesManager::RefreshAfter(const std::string& error, const Action<>& callback) {
  if (error.empty()) return callback();
  // The caller gets its original error; whether the refresh itself succeeded is ignored. The
  // callback runs once on either path.
  Refresh([=](const std::string&, const std::string&) { callback(); });
}

void InvitesManager::UpdatePrivacy(std::string_view category, bool allowInv, bool allowReq, Callback callback) {
  SendRequest("/invites/privacy",
              Json::Table({{"api", 2}, {"category", category}, {"allowInv", allowInv}, {"allowReq", allowReq}}),
              [=, this](const std::string& error, const std::string& text, const Json& settings) {
                // This loop only logs malformed values, which StorePrivacySettings then skips.
                for (const auto& [key, isAllowed] : settings.Members()) {
                  if (isAllowed.GetKind() != Json::Kind::Bool)
                    engine::log::Error("Failed to parse privacy update: {} is {}", key, isAllowed.ToText());
                }
                StorePrivacySettings(settings);
                callback(error, text);
              });
}

void InvitesManager::RemoveInvite(const Json& invite, Callback callback) {
  Json data = Json::Table({{"api", 2}});
  // Translates the short keys of an invite's table into the names this request uses, and sends
  // only those that are present.
  for (const auto& [key, name] : std::initializer_list<std::pair<const char*, const char*>>{
           {"c", "category"}, {"t", "type"}, {"_id", "inviteId"}, {"s_uid", "senderId"}, {"o_id", "orgId"}}) {
    if (invite.Has(key)) data.Set(name, invite[key]);
  }
  SendRequest("/invites/remove-invite", data,
              [=, this](const std::string& error, const std::string& text, const Json& removed) {
                // The reply lists what was removed, which may be several invites. Each raises the
                // event, even if it was not in the local lists, unlike in OnRemove.
                for (const Json& each : removed.Items()) {
                  const InvitePtr removedInvite = CreateInviteObj(each);
                  RemoveFromLists(removedInvite->id);
                  engine::NotifyAll("InvitesManager.OnInviteRemoved", OnInviteRemoved, removedInvite);
                }
                callback(error, text);
              });
}

// ---- Push messages

void InvitesManager::OnNew(const Json& payload) {
  // AddInvite also returns a record when it replaces a known one, so a repeated message raises the
  // event again. Null means that the payload was no table or had no config.
  if (const InvitePtr invite = AddInvite(payload))
    engine::NotifyAll("InvitesManager.OnInviteAdded", OnInviteAdded, invite);
}

// Updates the invite that was answered. Once enough players have answered, only its sender keeps it.
void InvitesManager::OnAnswered(const Json& payload, const InviteInfoDel& answered) {
  const InvitePtr invite = CreateInviteObj(payload);
  // Ignores answers to invites that are not in the lists; AddInvite would otherwise bring back one
  // that was already removed.
  if (!GetInvite(invite->id)) return;
  // Judged by the payload, which carries the new answer, and not by the stored record. Listeners
  // hear of the answer first and of the removal second, when the lists are already up to date.
  const bool isOver = invite->IsFulfilled() && !invite->IsFromLocal();
  if (isOver) {
    RemoveFromLists(invite->id);
  } else {
    AddInvite(payload);
  }
  engine::NotifyAll("InvitesManager.OnInviteAccepted or OnInviteRejected", answered, invite);
  if (isOver) engine::NotifyAll("InvitesManager.OnInviteRemoved", OnInviteRemoved, invite);
}

void InvitesManager::OnRemove(const Json& payload) {
  const InvitePtr removedInvite = CreateInviteObj(payload);
  if (RemoveFromLists(removedInvite->id))
    engine::NotifyAll("InvitesManager.OnInviteRemoved", OnInviteRemoved, removedInvite);
}

void InvitesManager::OnRemoveTarget(const Json& payload) {
  const InvitePtr invite = GetInvite(Dot::String("_id", payload));
  const Id target = Dot::ZentroId("target", payload);
  if (!invite) return;
  // If the local player is the one removed, the whole invite goes. Otherwise the stored record is
  // changed in place, so whoever holds a pointer to it sees the change.
  if (target == Id(Hub().LocalUserId())) {
    RemoveFromLists(invite->id);
    engine::NotifyAll("InvitesManager.OnInviteRemoved", OnInviteRemoved, invite);
  } else {
    invite->RemoveTarget(target);
    engine::NotifyAll("InvitesManager.OnInviteUpdated", OnInviteUpdated, invite);
  }
}

void InvitesManager::OnUpdated(const Json& payload) {
  if (!payload.IsTable()) return;
  const InvitePtr invite = CreateInviteObj(payload);
  // An update for an unknown invite adds it if there is a config for it. The event is raised
  // either way.
  AddInvite(payload);
  engine::NotifyAll("InvitesManager.OnInviteUpdated", OnInviteUpdated, invite);
}

}  // namespace Hux::Zentro
