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

  // ---- For the hub
  UserProfileManager() { On<Json>("update", &UserProfileManager::OnUpdate); }
  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool isLogout) override;

 private:
  Profile Keep(const Json& data, bool isAbbreviated);  // null when it is nobody's
  void Save() const;
  void OnUpdate(const Json& payload);

  // For how many seconds what is known is good enough; negative: always.
  std::int32_t profile_stale_time = 5 * 60, abbrivated_profile_stale_time = 48 * 60 * 60;
  std::int32_t cached_max = 100;
  Profiles cachedProfiles;
};

}  // namespace Hux::Zentro
