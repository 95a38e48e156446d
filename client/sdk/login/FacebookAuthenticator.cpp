/*
 * Adapts FacebookManager to the Authenticator interface. Init stores the backend's options and
 * starts the SDK only if Enable has left its mark in the preferences; otherwise Authenticate
 * starts it later from the stored options. The session itself lives in the manager, and the
 * credentials are read from there each time.
 */
#include "client/sdk/login/FacebookAuthenticator.h"

#include "client/core/data/Dot.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/FacebookManager.h"
#include "engine/platform/Preferences.h"

namespace Hux::Zentro {
namespace {

struct FacebookAuthData : AuthData {
  using AuthData::AuthData;
  std::string Name() const override {
    return Dot::String("first_name", Data()) + " " + Dot::String("last_name", Data());
  }
  std::string Email() const override { return Dot::String("email", Data()); }
};

FacebookManager& TheFacebookManager() { return *Hub::Instance()->FacebookManager; }

// Null credentials with an empty error mean that nobody is signed in, which is not a failure.
engine::Json Credentials() {
  return TheFacebookManager().IsLoggedIn() ? engine::Json::Table({{"access_token", TheFacebookManager().AccessToken()}})
                                           : engine::Json();
}

// Only the presence of the key counts, not its value.
bool IsEnabled() { return engine::preferences::Has(FacebookAuthenticator::PREF_FACEBOOK_AUTH_ENABLED); }

}  // namespace

void FacebookAuthenticator::Enable() { engine::preferences::SetInteger(PREF_FACEBOOK_AUTH_ENABLED, 1); }

bool FacebookAuthenticator::IsLoggedIn() const { return TheFacebookManager().IsLoggedIn(); }

void FacebookAuthenticator::Init(const Json& initData, Action<const std::string&, bool> callback) {
  _initData = initData;
  _scope = Dot::StringList("scope", initData);
  if (IsEnabled()) {
    TheFacebookManager().InitializeSDK(_initData, std::move(callback));
  } else {
    // Reports success although the SDK has not been started, which is left to Authenticate.
    callback("", true);
  }
}

void FacebookAuthenticator::Authenticate(bool silent, Action<const std::string&, const Json&> callback) {
  // A silent login shows no dialog: it answers at once from the manager's present state.
  if (silent) return callback("", Credentials());
  if (!IsEnabled()) return callback("", {});
  // If the SDK is already running, this continues at once. `_scope` is copied because the answer
  // may come later.
  TheFacebookManager().InitializeSDK(_initData, [scope = _scope, callback](const std::string&, bool isOpen) {
    if (!isOpen) return callback("", {});
    TheFacebookManager().Login(
        scope, [callback](const std::string& error) { callback(error, error.empty() ? Credentials() : Json()); });
  });
}

std::shared_ptr<AuthData> FacebookAuthenticator::GetAuthData(const Json& record) {
  return std::make_shared<FacebookAuthData>(record, *this);
}

}  // namespace Hux::Zentro
