#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "client/sdk/chat/UserProfile.h"
#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {

// Fetches the public profiles of players, and caches them, also on the device:
//
//   Hub::Find<UserProfileManager>()->GetProfile(uid, false, {this, &ProfilePopup::OnProfile});
//
// Callbacks get an error, or "" and the result. If the result is cached, they are called immediately. Screens that show
// many players should use UserProfileStore for their names and pictures instead.
class UserProfileManager : public SubSystem {
 public:
  using Profile = std::shared_ptr<UserProfile>;
  using Profiles = std::map<Id, Profile>;

  Profile localProfile;  // null until fetched

  void GetProfile(Id uid, bool forceRefresh, Action<const std::string&, const Profile&> callback);
  // The result lacks players that do not exist, and its profiles have less data than those from GetProfile.
  void GetProfilesBulk(const std::vector<Id>& uids, bool forceRefresh,
                       Action<const std::string&, const Profiles&> callback);
  Profile GetCachedProfile(Id uid) const;  // null if it is not cached; sends no request
  // Finds players whose names contain `name`. The result also stays in searchResults until the next search.
  void FindProfiles(const std::string& name, std::int32_t maxResults,
                    Action<const std::string&, const std::vector<Profile>&> callback);
  void FetchLocalProfile();  // does nothing before the player has chosen a faction
  std::vector<Profile> searchResults;
  std::int32_t name_min_search_len = 4;  // minimum length of a name to search for

  // Seconds after which cached profiles are outdated, as full profiles and for lists of players; negative: never.
  static inline std::int32_t profile_stale_time = 5 * 60, abbrivated_profile_stale_time = 48 * 60 * 60;

  // ---- For the hub
  UserProfileManager() { On<Json>("update", &UserProfileManager::OnUpdate); }
  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void OnEnteredBackground() override { Save(); }
  void Dispose() override { Save(); }

 private:
  Profile CacheProfile(const Json& data, bool isAbbreviated);  // null if the data has no player id
  std::vector<Profile> CacheProfiles(const Json& reply);
  void DropOldest();
  void SaveSoon();
  Coroutines::Routine SaveLater();
  void Save();
  void SetLocalHighestRank(const std::string& rank);
  void OnUpdate(const Json& payload);

  std::int32_t cached_max = 100;
  Profiles cachedProfiles;
  bool hasUnsavedChanges_ = false;
  bool cacheLoaded = false;  // whether the profiles on the device have been read
};

}  // namespace Hux::Zentro
