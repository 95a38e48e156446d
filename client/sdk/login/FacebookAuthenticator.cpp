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

FacebookManager& Facebook() { return *Hub::Instance()->FacebookManager; }

}  // namespace

void FacebookAuthenticator::Enable() { engine::preferences::SetInteger(PREF_FACEBOOK_AUTH_ENABLED, 1); }

bool FacebookAuthenticator::IsLoggedIn() const { return Facebook().IsLoggedIn(); }

void FacebookAuthenticator::Init(const Json& initData, Action<const std::string&, bool> callback) {
  _initData = initData;
  _scope = Dot::StringList("scope", initData);
  engine::preferences::Has(PREF_FACEBOOK_AUTH_ENABLED) ? MaybeInit(std::move(callback)) : callback("", true);
}

void FacebookAuthenticator::MaybeInit(Action<const std::string&, bool> callback) {
  engine::preferences::Has(PREF_FACEBOOK_AUTH_ENABLED) ? Facebook().InitializeSDK(_initData, std::move(callback))
                                                       : callback("", false);
}

void FacebookAuthenticator::Authenticate(bool silent, Action<const std::string&, const Json&> callback) {
  if (silent) return callback("", Credentials());
  MaybeInit([scope = _scope, callback = std::move(callback)](const std::string& fault, bool isOpen) {
    if (!fault.empty() || !isOpen) return callback("", {});
    Facebook().Login(scope,
                     [callback](const std::string& error) { callback(error, error.empty() ? Credentials() : Json()); });
  });
}

engine::Json FacebookAuthenticator::Credentials() {
  return Facebook().IsLoggedIn() ? Json::Table({{"access_token", Facebook().AccessToken()}}) : Json();
}

std::shared_ptr<AuthData> FacebookAuthenticator::GetAuthData(const Json& record) {
  return std::make_shared<FacebookAuthData>(record, *this);
}

}  // namespace Hux::Zentro
