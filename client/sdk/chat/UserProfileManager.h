#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "client/sdk/chat/UserProfile.h"
#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {

// Fetches what players see of each other, and keeps it for a while, also on the device:
//
//   Hub::Find<UserProfileManager>()->GetProfile(uid, false, {this, &ProfilePopup::OnProfile});
//
// A callback hears an error, or "" and what came; at once where that is known. Screens that show many players ask
// UserProfileStore for their names and pictures instead.
class UserProfileManager : public SubSystem {
 public:
  using Profile = std::shared_ptr<UserProfile>;
  using Profiles = std::map<Id, Profile>;

  Profile localProfile;  // of this device's player; null until it has come

  void GetProfile(Id uid, bool forceRefresh, Action<const std::string&, const Profile&> callback);
  // Those that there are. With less in each than GetProfile tells.
  void GetProfilesBulk(const std::vector<Id>& uids, bool forceRefresh,
                       Action<const std::string&, const Profiles&> callback);
  Profile GetCachedProfile(Id uid) const;  // null when it is not known; this asks nobody
  // Players whose names have that in them. They also stay in searchResults, until the next search.
  void FindProfiles(const std::string& name, std::int32_t maxResults,
                    Action<const std::string&, const std::vector<Profile>&> callback);
  std::vector<Profile> searchResults;
  std::int32_t name_min_search_len = 4;  // less is not worth a search

  // ---- For the hub
  UserProfileManager() { On<Json>("update", &UserProfileManager::OnUpdate); }
  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void OnEnteredBackground() override { Save(); }
  void Dispose() override { Save(); }

 private:
  Profile Keep(const Json& data, bool isAbbreviated);  // null when it is nobody's
  std::vector<Profile> KeepAll(const Json& reply);
  void SaveSoon();
  Coroutines::Routine SaveLater();
  void Save();
  void SetLocalHighestRank(const std::string& rank);
  void OnUpdate(const Json& payload);

  // For how many seconds what is known is good enough; negative: always.
  std::int32_t profile_stale_time = 5 * 60, abbrivated_profile_stale_time = 48 * 60 * 60;
  std::int32_t cached_max = 100;
  Profiles cachedProfiles;
  bool hasNews_ = false;  // that the device has not stored yet
};

}  // namespace Hux::Zentro
