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

struct UserProfileState {};  // the profiles are the UserProfileManager's

// Names and pictures of players of whom a screen knows only the number. Who is not known yet is fetched, many at once,
// and then each screen that listens renders anew:
//
//   FromStore<UserProfileStore> profiles{this};
//   ...
//   root->Add(Bind("Name", GOP().SetLabelText(UserProfileStore::Instance().GetUserName(entry.uid))));
class UserProfileStore : public ReactiveViewLayer::Store<UserProfileStore, UserProfileState> {
 public:
  UserProfileStore();

  std::string GetUserName(std::int64_t uid);     // "" until it is known
  std::string GetUserPicture(std::int64_t uid);  // the same; also for who has chosen none

  // Where its texture lies. Who has chosen none has that of his strongest commander, or a usual one.
  std::string GetUserPicturePath(std::int64_t uid);
  // "" for none, and for what can be no name of one: others have sent it.
  static std::string GetPicturePath(std::string_view picture);

 private:
  static constexpr std::int64_t kCheckInterval = 500;  // between two requests, in milliseconds

  std::shared_ptr<const Hux::Zentro::UserProfile> Find(std::int64_t uid);  // null, and he is asked for
  void Update();

  std::int64_t nextUpdateTS = 0;
  std::set<std::int64_t> pendingRequests;  // asked for since the last request
  std::set<std::int64_t> queuedRequests;   // sent, and not answered
};
