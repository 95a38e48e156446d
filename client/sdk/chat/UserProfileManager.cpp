/*
 * Answers requests for player profiles from memory while the cached copies are recent enough, and
 * otherwise posts to the server and caches the reply. Replies, pushed updates and profiles saved
 * on the device all pass through CacheProfile, which also points localProfile at the newest copy
 * of the player's own profile. New data only sets a flag and starts a short wait, so that Save can
 * write many changes at once. Connect reads the limits before it loads the saved profiles, because
 * caching already depends on them; Disconnect saves before it empties the cache.
 */
#include "client/sdk/chat/UserProfileManager.h"

#include <algorithm>
#include <utility>

#include "client/core/data/Dot.h"
#include "client/sdk/chat/UserTitleManager.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {
void UserProfileManager::Connect() {
  const LoginManager& login = *Hub().LoginManager;
  const Json& settings = login.LoginData()["userprofile"];
  cached_max = Dot::Integer("cached_max", settings, cached_max);
  profile_stale_time = Dot::Integer("profile_stale_time", settings, profile_stale_time);
  abbrivated_profile_stale_time =
      Dot::Integer("abbrivated_profile_stale_time", settings, abbrivated_profile_stale_time);
  name_min_search_len = Dot::Integer("name_min_search_len", settings, name_min_search_len);
  if (auto* titles = UserTitleManager::Instance()) {
    // Connect can run again after Disconnect. Removing the handler first keeps it subscribed once,
    // so a new rank is not handled twice.
    titles->OnNewRank -= {this, &UserProfileManager::SetLocalHighestRank};
    titles->OnNewRank += {this, &UserProfileManager::SetLocalHighestRank};
  }
  if (localProfile && !localProfile->IsLocal()) localProfile = nullptr;  // a different player has logged in
  if (!std::exchange(cacheLoaded, true)) {
    for (const auto& [uid, profile] : LoadCache().Members()) CacheProfile(profile, /*isAbbreviated=*/false);
  }
  FetchLocalProfile();  // the cached one may lack recent changes
  SetState(SubSystemState::Connected);
}

void UserProfileManager::FetchLocalProfile() {
  // The callback is empty because the useful work happens earlier: GetProfile passes the reply to
  // CacheProfile, which sets localProfile.
  const LoginManager& login = *Hub().LoginManager;
  if (login.UserHasFaction)
    GetProfile(login.LocalUserId(), /*forceRefresh=*/true, [](const std::string&, const Profile&) {});
}

void UserProfileManager::Disconnect(bool) {
  // Must come before the clearing, since Save writes what is in cachedProfiles. localProfile is
  // kept, and Connect discards it only if another player has logged in.
  Save();
  cachedProfiles.clear();
  searchResults.clear();
}

void UserProfileManager::GetProfile(Id uid, bool forceRefresh, Action<const std::string&, const Profile&> callback) {
  const Profile cached = GetCachedProfile(uid);
  // An abbreviated profile is not enough here, however recent it is, so a player known only from a
  // bulk reply or a search is fetched once more in full.
  if (cached && !forceRefresh && !cached->IsAbbrivated() && !cached->IsStale()) return callback("", cached);
  const auto onReply = [this, callback = std::move(callback)](const std::string& error, const Json& reply) {
    if (!error.empty()) return callback(error, nullptr);
    const Profile profile = CacheProfile(reply, /*isAbbreviated=*/false);
    SaveSoon();
    callback(profile ? "" : "notFound", profile);
  };
  Hub().ApiEndPoint()->Post("/userprofile/", {{"api", 1}, {"uid", uid.ToString()}}, RawError(InSession(onReply)));
}

void UserProfileManager::GetProfilesBulk(const std::vector<Id>& uids, bool forceRefresh,
                                         Action<const std::string&, const Profiles&> callback) {
  // Splits the ids into those the cache can answer and those to request. With 8 cached and 9
  // unknown, only 9 is posted, and the callback gets both. Abbreviated profiles count as cached
  // here, and the longer time limit applies. If the request fails, the callback gets no profiles,
  // not even the cached ones.
  Profiles profiles;
  Json uidsToFetch = Json::List();
  for (const Id uid : uids) {
    const Profile cached = GetCachedProfile(uid);
    if (cached && !forceRefresh && !cached->IsAbbrivatedStale()) {
      profiles[uid] = cached;
    } else {
      uidsToFetch.Append(uid);
    }
  }
  if (uidsToFetch.Size() == 0) return callback("", profiles);
  const auto onReply = [this, profiles, callback = std::move(callback)](const std::string& error, const Json& reply) {
    if (!error.empty()) return callback(error, {});
    Profiles allProfiles = profiles;
    for (const Profile& profile : CacheProfiles(reply)) allProfiles[profile->uid] = profile;
    callback("", allProfiles);
  };
  Hub().ApiEndPoint()->Post("/userprofile/bulk", {{"api", 1}, {"uids", uidsToFetch}}, RawError(InSession(onReply)));
}

void UserProfileManager::FindProfiles(const std::string& name, std::int32_t maxResults,
                                      Action<const std::string&, const std::vector<Profile>&> callback) {
  const auto onReply = [this, callback = std::move(callback)](const std::string& error, const Json& reply) {
    if (!error.empty()) return callback(error, {});
    searchResults.clear();
    for (const Json& user : reply["users"].Items()) {
      const Profile cached = CacheProfile(user, /*isAbbreviated=*/true);
      // A user without a valid id cannot be cached but still gets a profile here, so searchResults
      // has one entry for each user in the reply.
      searchResults.push_back(cached ? cached : std::make_shared<UserProfile>(user, /*isAbbreviated=*/true));
    }
    SaveSoon();
    callback("", searchResults);
  };
  Hub().ApiEndPoint()->Post("/userprofile/find", {{"api", 1}, {"name", name}, {"maxResults", maxResults}},
                            RawError(InSession(onReply)));
}

UserProfileManager::Profile UserProfileManager::GetCachedProfile(Id uid) const {
  Profile found = engine::FindByKey(cachedProfiles, uid);
  if (found) found->UpdateProfile();
  return found;
}

// ---- Cache

UserProfileManager::Profile UserProfileManager::CacheProfile(const Json& data, bool isAbbreviated) {
  const auto profile = std::make_shared<UserProfile>(data, isAbbreviated);
  if (!profile->IsValid()) return nullptr;
  // The size is compared before the insert, so the map can hold one more than cached_max: with a
  // limit of 1, two profiles stay and a third pushes one out.
  if (std::ssize(cachedProfiles) > cached_max) DropOldest();
  // Replaces the pointer instead of changing the old object. Whoever still holds the earlier
  // profile keeps its old data.
  cachedProfiles[profile->uid] = profile;
  if (profile->IsLocal()) {
    localProfile = profile;
  } else if (auto* buffs = Hub().BuffsManager; buffs && data["buffs"].IsTable()) {
    buffs->AddUserBuffs(profile->uid, data);
  }
  return profile;
}

// Removes the profile that was fetched first, but never the player's own.
void UserProfileManager::DropOldest() {
  // Pairs compare their first part first, and false sorts before true, so the player's own profile
  // comes last whatever its age. With the own profile fetched at 10 and others at 50 and 40, the
  // one from 40 goes.
  const auto byAge = [](const auto& each) { return std::pair(each.second->IsLocal(), each.second->fetchTime); };
  const auto oldestProfile = std::ranges::min_element(cachedProfiles, {}, byAge);
  if (oldestProfile != cachedProfiles.end() && !oldestProfile->second->IsLocal()) cachedProfiles.erase(oldestProfile);
}

std::vector<UserProfileManager::Profile> UserProfileManager::CacheProfiles(const Json& reply) {
  std::vector<Profile> profiles;
  for (const Json& user : reply["users"].Items()) {
    if (Profile profile = CacheProfile(user, /*isAbbreviated=*/true)) profiles.push_back(std::move(profile));
  }
  SaveSoon();
  return profiles;
}

// Delays the save: many profiles may arrive in a row, and each save writes all of them.
void UserProfileManager::SaveSoon() {
  // Only the first change starts a routine; changes during the following second find the flag set
  // and join the same save.
  if (!std::exchange(hasUnsavedChanges_, true)) StartRoutine(SaveLater());
}

Coroutines::Routine UserProfileManager::SaveLater() {
  co_await engine::Seconds(1);
  Save();
}

void UserProfileManager::Save() {
  // Disconnect or a move to the background may save while SaveLater still waits. The flag is then
  // cleared, and the delayed call returns here unless something new has arrived.
  if (!std::exchange(hasUnsavedChanges_, false)) return;
  Json recentProfiles = Json::Table();
  for (const auto& [uid, profile] : cachedProfiles) {
    if (profile->IsAbbrivatedStale()) continue;
    // The fetch time and the kind of profile are kept outside the table, so they are added to it
    // to be written along with the data.
    profile->gameData.Set("_createTime", profile->fetchTime);
    profile->gameData.Set("_abbrivated", profile->isAbbreviated);
    recentProfiles.Set(uid.ToString(), profile->gameData);
  }
  SaveCache(recentProfiles);
}

// Handles a profile pushed by the server. It counts as a full one and replaces the cached copy
// without a request.
void UserProfileManager::OnUpdate(const Json& payload) {
  if (!CacheProfile(payload, /*isAbbreviated=*/false)) return engine::log::Error("notFound");
  SaveSoon();
}

void UserProfileManager::SetLocalHighestRank(const std::string& rank) {
  if (localProfile) localProfile->highestRank = rank;
}

}  // namespace Hux::Zentro
