/*
 * Getters read the cache of UserProfileManager through Find, which notes the uid of a missing
 * profile in pendingRequests. Update runs with the game's time updates and sends the noted uids as
 * one bulk request, normally no more than once per kCheckInterval. A uid then stays in
 * queuedRequests until a reply contains its profile, so an unanswered one is sent again along with
 * the next new request. Notify has the views read the getters again.
 */
#include "client/social/profile/UserProfileStore.h"

#include <algorithm>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/chat/UserProfileManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/chat/ChatUtils.h"
#include "client/ui/kit/PlayerFaction.h"

using Hux::Zentro::Id;
using Hux::Zentro::UserProfile;
using Hux::Zentro::UserProfileManager;

UserProfileStore::UserProfileStore() : nextUpdateTS(Hux::Time::NowMS() + kCheckInterval) {
  NoxTimeManager::Instance().OnUpdate += {this, &UserProfileStore::Update};
}

std::string UserProfileStore::GetUserName(std::int64_t uid) {
  const auto profile = Find(uid);
  return profile ? profile->name : "";
}

std::string UserProfileStore::GetUserPicture(std::int64_t uid) {
  const auto profile = Find(uid);
  return profile ? profile->profileSprite : "";
}

std::string UserProfileStore::GetUserPicturePath(std::int64_t uid) {
  const auto profile = Find(uid);
  const std::string path = profile ? GetPicturePath(profile->profileSprite) : "";
  if (!profile || !path.empty()) return path;
  // Reached if the profile is known but its picture name is empty or invalid.
  return uid == LocalPlayerUtils::uid() ? ClientCommanderUtils::GetStrongestCommanderSprite(uid)
                                        : GetPicturePath(ChatUtils::GetPortrait(uid));
}

std::string UserProfileStore::GetPicturePath(std::string_view picture) {
  const auto isPartOfName = [](char character) {
    return character == '_' || (character >= '0' && character <= '9') || (character >= 'A' && character <= 'Z') ||
           (character >= 'a' && character <= 'z');
  };
  // The check for an empty name is needed because all_of is true for an empty range.
  const bool isName = !picture.empty() && std::ranges::all_of(picture, isPartOfName);
  return isName ? PlayerFaction::IconTexturePathForCurrentFaction(picture) : "";
}

std::shared_ptr<const UserProfile> UserProfileStore::Find(std::int64_t uid) {
  const auto* profiles = Hux::Zentro::Hub::Find<UserProfileManager>();
  auto profile = profiles && uid != 0 ? profiles->GetCachedProfile(uid) : nullptr;
  if (!profile && uid != 0) QueryUser(uid);
  return profile;
}

// Runs only while a player is logged in, so requests made before the login wait for it.
void UserProfileStore::Update() {
  const std::int64_t now = Hux::Time::NowMS();
  // A longer wait means that the clock was set back.
  if (now <= nextUpdateTS && nextUpdateTS - now <= kCheckInterval) return;
  // Set even if there is nothing to send. After a check at 10000, the next one comes after 10500.
  nextUpdateTS = now + kCheckInterval;
  auto* profiles = Hux::Zentro::Hub::Find<UserProfileManager>();
  if (pendingRequests.empty() || !profiles) return;
  // merge leaves uids that are already queued in pendingRequests, hence the clear afterwards.
  queuedRequests.merge(pendingRequests);
  pendingRequests.clear();
  const auto onProfiles = [this](const std::string& error, const UserProfileManager::Profiles& known) {
    // Profiles that arrive together with an error count as answered too.
    for (const auto& [uid, profile] : known) queuedRequests.erase(uid.Value());
    if (error.empty()) Notify();
  };
  profiles->GetProfilesBulk({queuedRequests.begin(), queuedRequests.end()}, /*forceRefresh=*/true, onProfiles);
}
