#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/core/runtime/PlatformService.h"
#include "engine/core/Json.h"

// Third-party services where players have accounts. Without an implementation for the platform, the player is never
// signed in. Each callback is called exactly once, immediately or later, on the main thread.
namespace Hux::Zentro {

// The first argument of callbacks is an error, or "".
class FacebookService : public PlatformService<FacebookService> {
 public:
  struct {
    std::vector<std::string> appIds;  // the game's ids at this service
    std::size_t selectedApp = 0;
    bool logging = true, xfbml = false, status = true, cookie = true;
    std::string urlSuffix;
  } settings;

  virtual void Initialize(Action<> done) { done(); }  // must be called first
  virtual void ActivateApp() {}
  virtual bool IsLoggedIn() const { return false; }
  virtual std::string AccessToken() const { return {}; }
  // If the player declines, the error is empty, but they are not logged in.
  virtual void Login(const std::vector<std::string>& /*permissions*/, Action<const std::string&> done) { done(""); }
  virtual void Logout() {}
  virtual void Get(const std::string& /*path*/, Action<const std::string&, const std::string&> done) {
    done("Facebook is not here", "");
  }
};

// The system software that GooglePlayGamesService needs.
class GooglePlayServices : public PlatformService<GooglePlayServices> {
 public:
  enum class Availability {
    GPLAY_AVAILABLE = 0,
    GPLAY_MISSING = 1,
    GPLAY_UPDATE_REQUIRED = 2,
    GPLAY_DISABLED = 3,
    GPLAY_INVALID = 9,
    GPLAY_UPDATING = 18,
  };
  virtual Availability GetAvailability() { return Availability::GPLAY_MISSING; }
  virtual int GetPackageVersion(const std::string& /*package*/) { return 0; }  // overrides throw if it isn't installed
};

class GooglePlayGamesService : public PlatformService<GooglePlayGamesService> {
 public:
  // Receives the game's IDs at this service, with which it can request the player's email address and an auth code for
  // the backend.
  virtual void Initialize(const std::string& /*appId*/, const std::string& /*webClientId*/) {}
  virtual bool IsAvailable() const { return false; }
  virtual bool IsAuthenticated() const { return false; }
  virtual void Authenticate(bool /*silent*/, Action<bool> done) { done(false); }
  virtual void SignOut() {}
  virtual void GetServerAuthCode(Action<const std::string&> done) { done(""); }  // empty if there is none
  virtual std::string UserDisplayName() const { return {}; }
  virtual std::string UserEmail() const { return {}; }

  virtual void ReportProgress(const std::string& /*achievementId*/, double /*percent*/, Action<> done) { done(); }
  virtual void ReportScore(const std::string& /*leaderboardId*/, std::int64_t /*score*/, Action<> done) { done(); }
  virtual void ShowAchievementsUI() {}
  virtual void ShowLeaderboardUI() {}
};

// Sends its results as messages to the scene objects "gc_authenticator" and "gc_callbacks", which hold a
// ZentroGameCenterAuthenticator and a ZentroGameCenterManager.
class GameCenterService : public PlatformService<GameCenterService> {
 public:
  virtual bool IsAvailable() const { return false; }
  virtual void Authenticate() {}
  virtual std::string LocalPlayerId() const { return {}; }
  virtual void ShowAchievementsUI() {}
  virtual void ShowLeaderboardUI() {}
};

// Customer support. The platform's implementation supplies the game's keys.
class SupportService : public PlatformService<SupportService> {
 public:
  // Sends its results as messages to the scene object `receiver`.
  virtual void Start(const std::string& /*receiver*/) {}
  virtual void Login(const std::string& /*userId*/, const std::string& /*name*/) {}
  virtual void RegisterDeviceToken(const std::string& /*token*/) {}          // enables notifications about replies
  virtual bool ShowFAQs(const engine::Json& /*settings*/) { return false; }  // whether it shows them
};

// The player's profile for the studio's marketing mail. Callers must not store personal data in it unless the player
// has agreed.
class MarketingProfile : public PlatformService<MarketingProfile> {
 public:
  enum class Gender { Male, Female };
  struct FacebookData {
    std::string id, firstName = {}, lastName = {}, email = {};
    std::optional<Gender> gender = {};
  };
  virtual void Start() {}
  virtual void ChangeUser(const std::string& /*externalId*/) {}
  virtual void SetFirstName(const std::string& /*name*/) {}
  virtual void SetLastName(const std::string& /*name*/) {}
  virtual void SetEmail(const std::string& /*email*/) {}
  virtual void SetEmailSubscription(bool /*isSubscribed*/) {}
  virtual void SetCustomAttribute(const std::string& /*name*/, const engine::Json& /*value*/) {}
  virtual void SetFacebookData(const FacebookData& /*data*/) {}
  virtual void LogCustomEvent(const std::string& /*name*/, const engine::Json& /*properties*/) {}
  virtual void LogPurchase(const std::string& /*productId*/, const std::string& /*currency*/, float /*price*/,
                           int /*quantity*/, const engine::Json& /*properties*/) {}
};

// A sign-in service that can copy the player's name and email address to the marketing profile.
class IUseAppboy {
 public:
  virtual ~IUseAppboy() = default;
  virtual void MaybeUpdateAppboy() = 0;  // fills in the profile once, if the player has agreed to mail
  virtual void MaybeClearAppboy() = 0;   // unsubscribes the player if the profile was updated
};

}  // namespace Hux::Zentro
