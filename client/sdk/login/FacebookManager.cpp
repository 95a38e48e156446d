/*
 * Drives the Facebook SDK in steps: InitializeSDK selects the app and its settings, Login obtains
 * a session, and DoMe fetches the player's profile. `_sdkInitialized` gates the rest; until it is
 * set, nobody counts as signed in and Login fails. `_me` caches the profile, which the permission
 * check and the marketing methods read. Those methods copy the profile to the marketing service or
 * withdraw it, and BrazeLinked remembers which of the two happened last.
 */
#include "client/sdk/login/FacebookManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Debug.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/TosManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {

// The flag is tested first, so the service is not asked for a session before the SDK is ready.
bool FacebookManager::IsLoggedIn() const { return _sdkInitialized && FacebookService::Instance().IsLoggedIn(); }
std::string FacebookManager::AccessToken() const {
  return _sdkInitialized ? FacebookService::Instance().AccessToken() : "";
}

void FacebookManager::InitializeSDK(const Json& options, Action<const std::string&, bool> callback) {
  // Once the SDK runs, later calls succeed at once and their options are ignored.
  if (_sdkInitialized) return callback("", true);
  const std::string appId = Dot::String("appId", options);
  if (appId.empty()) return callback("", false);
  auto& settings = FacebookService::Instance().settings;
  // The backend's app ID has to be among those in the game's settings. All checks come before the
  // first assignment, so a refused call leaves the settings unchanged.
  const int appIndex = engine::IndexOf(settings.appIds, appId);
  if (appIndex < 0) {
    Debug::LogError("AppId {0} is missing from FBSettings. Please add to the settings object", appId);
    return callback("", false);
  }
  settings.selectedApp = appIndex;
  // Each current setting serves as the default, so an option that the backend leaves out keeps its
  // value.
  settings.logging = Dot::Bool("logging", options, settings.logging);
  settings.xfbml = Dot::Bool("xfbml", options, settings.xfbml);
  settings.status = Dot::Bool("status", options, settings.status);
  settings.cookie = Dot::Bool("cookie", options, settings.cookie);
  settings.urlSuffix = Dot::String("suffix", options, settings.urlSuffix);
  FacebookService::Instance().Initialize([this, callback = std::move(callback)] {
    // Has to be set before the IsLoggedIn call below, which would otherwise return false and skip
    // the profile of a player whose session was restored.
    _sdkInitialized = true;
    engine::Guarded("FacebookManager.InitializeSDK", [] { FacebookService::Instance().ActivateApp(); });
    if (!IsLoggedIn()) return callback("", true);
    // An error from the profile request is dropped, because the SDK itself is usable. `_me` then
    // stays null, so Login requests the profile again.
    DoMe([callback](const std::string&) { callback("", true); });
  });
}

void FacebookManager::Login(const std::vector<std::string>& scope, Done callback) {
  if (!_sdkInitialized) return callback("ID_ZENTRO_ERROR_FACEBOOK_INIT");
  if (!IsLoggedIn()) return DoLogin(std::move(callback));
  // An existing session may lack permissions, and these are known only from the profile, so DoMe
  // must finish before HasPermissions. If the profile cannot be fetched, the error is passed on
  // and no dialog opens.
  DoMe([this, scope, callback = std::move(callback)](const std::string& error) {
    if (error.empty() && !HasPermissions(scope)) {
      DoLogin(callback);
    } else {
      callback(error);
    }
  });
}

void FacebookManager::DoLogin(Done callback) {
  FacebookService::Instance().Login({"email"}, [this, callback = std::move(callback)](const std::string& error) {
    if (!error.empty()) {
      Debug::LogError("Failed to login with facebook! {0}", error);
      return callback(Localizer::Substitute("ID_ZENTRO_ERROR_FACEBOOK_LOGIN", "error", error));
    }
    // The player declined. Callers tell this from a success by IsLoggedIn, not by the error.
    if (!IsLoggedIn()) return callback("");
    _me = {};  // a different player may be signed in now
    // DoMe returns early while `_me` holds a profile, so without the reset above it would keep the
    // previous player's data.
    DoMe(callback);
  });
}

void FacebookManager::DoMe(Done callback) {
  if (!_me.IsNull()) return callback("");
  FacebookService::Instance().Get(
      "/me?fields=id,first_name,last_name,name,email,permissions",
      [this, callback = std::move(callback)](const std::string& error, const std::string& reply) {
        if (!error.empty()) {
          Debug::LogError("Failed to fetch /me from facebook! {0}", error);
          // The details go to the log only; the caller gets the hub's general Facebook error.
          return callback(std::string(Hub::ERROR_FACEBOOK));
        }
        _me = JSON::Parse(reply);
        engine::preferences::Delete("pyx.facebook.reauth.skip");
        callback("");
      });
}

bool FacebookManager::HasPermissions(const std::vector<std::string>& scope) const {
  // A permission counts as granted only if the entry under its name is 1. An empty scope is
  // satisfied by any profile.
  return std::ranges::all_of(scope,
                             [&](const std::string& name) { return Dot::Integer(name, _me["permissions"]) == 1; });
}

// `_me` is kept here, so MaybeClearAppboy can still read the ID. The next successful DoLogin
// discards it.
void FacebookManager::LogOut() { FacebookService::Instance().Logout(); }

// ---- The marketing profile

void FacebookManager::MaybeUpdateAppboy() {
  // BrazeLinked keeps the profile from being sent again on each call. The opt-in is required
  // because the player is subscribed to email below.
  if (!IsLoggedIn() || _me.IsNull() || BrazeLinked() || !Hub().TosManager->GetEmailOptin()) return;
  engine::Guarded("FacebookManager.MaybeUpdateAppboy", [&] {
    MarketingProfile& profile = MarketingProfile::Instance();
    const auto text = [&](const char* name) { return std::string(_me[name].Text()); };
    MarketingProfile::FacebookData data{text("id"), text("first_name"), text("last_name"), text("email")};
    // A field that is missing from the Facebook profile is not set, so it does not overwrite the
    // marketing profile's value with an empty one.
    if (_me["first_name"].IsText()) profile.SetFirstName(data.firstName);
    if (_me["last_name"].IsText()) profile.SetLastName(data.lastName);
    if (_me["email"].IsText()) profile.SetEmail(data.email);
    if (_me["gender"].IsText()) {
      data.gender = text("gender") == "female" ? MarketingProfile::Gender::Female : MarketingProfile::Gender::Male;
    }
    for (const char* bound : {"min", "max"}) {
      const Json& age = _me["age_range"][bound];
      if (age.IsNumber()) profile.SetCustomAttribute(fmt::format("age_{}_{}", bound, std::lround(age.Number())), true);
    }
    profile.SetFacebookData(data);
    profile.SetEmailSubscription(true);
    // Set last, so that if a step above throws, the flag stays false and the next call tries
    // again.
    BrazeLinked.Set(true);
  });
}

void FacebookManager::MaybeClearAppboy() {
  // Without this test, players who were never linked here would lose their email subscription too.
  if (!BrazeLinked()) return;
  engine::Guarded("FacebookManager.MaybeClearAppboy", [&] {
    // Only the ID is filled in; the names and the email in this record are empty.
    MarketingProfile::Instance().SetFacebookData({.id = std::string(_me["id"].Text())});
    MarketingProfile::Instance().SetEmailSubscription(false);
    BrazeLinked.Set(false);
  });
}

}  // namespace Hux::Zentro
