#pragma once

#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <string_view>

#include "client/ui/view/Store.h"

namespace Hux::Zentro {
struct UserProfile;
}

struct UserProfileState {};  // empty, because UserProfileManager stores the profiles

// Names and pictures of players, by uid. Unknown profiles are requested together, and then the views that use the store
// are rendered again:
//
//   FromStore<UserProfileStore> profiles{this};
//   ...
//   root->Add(Bind("Name", GOP().SetLabelText(UserProfileStore::Instance().GetUserName(entry.uid))));
class UserProfileStore : public ReactiveViewLayer::Store<UserProfileStore, UserProfileState> {
 public:
  UserProfileStore();

  std::string GetUserName(std::int64_t uid);     // "" until it is known
  std::string GetUserPicture(std::int64_t uid);  // "" until it is known, or if the player hasn't chosen one

  // Returns the path of the picture's texture, or "" until the profile is known. For players who haven't chosen a
  // picture, it is a default portrait, or the local player's strongest commander.
  std::string GetUserPicturePath(std::int64_t uid);
  // Returns "" if there is no picture or its name is invalid. Names are checked because they come from other clients.
  static std::string GetPicturePath(std::string_view picture);
  void QueryUser(std::int64_t uid) { pendingRequests.insert(uid); }  // fetches the profile with the next request

 private:
  static constexpr std::int64_t kCheckInterval = 500;  // between two requests, in milliseconds

  std::shared_ptr<const Hux::Zentro::UserProfile> Find(std::int64_t uid);  // null until loaded; requests the profile
  void Update();

  std::int64_t nextUpdateTS;
  std::set<std::int64_t> pendingRequests;  // to be included in the next request
  std::set<std::int64_t> queuedRequests;   // sent but not answered yet
};
