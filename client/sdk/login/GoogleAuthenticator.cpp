/*
 * Offers the player's Google Play Games account as a way to log in. Init decides whether the
 * device can use it and takes the manager from the hub. Authenticate signs in through that
 * manager, then asks it for an auth code, which becomes part of the credentials. It uses the
 * manager without a null check, so it may be called only after Init has reported true.
 */
#include "client/sdk/login/GoogleAuthenticator.h"

#include "client/core/data/Dot.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/GooglePlayGamesManager.h"

namespace Hux::Zentro {
namespace {

struct GoogleAuthData : AuthData {
  using AuthData::AuthData;
  std::string Name() const override { return Dot::String("displayName", Data(), Email()); }
  std::string Email() const override { return Dot::String("email", Data()); }
};

}  // namespace

bool GoogleAuthenticator::IsLoggedIn() const { return _manager && _manager->IsLoggedIn(); }

engine::Json GoogleAuthenticator::GetDataForInit() const {
  return Json::Table({{"sdk", "0.9.39a"}, {"oauth2", true}});  // describes the credentials that Authenticate returns
}

void GoogleAuthenticator::Init(const Json& initData, Action<const std::string&, bool> callback) {
  // An empty error with false only drops this authenticator; an error text would make LoginManager
  // end the whole login.
  if (Skip() || !GooglePlayGamesService::Instance().IsAvailable()) return callback("", false);
  _silent = !TrySilent();
  if (Dot::Bool("enabled", initData, /*defaultValue=*/true)) _manager = Hub::Instance()->GooglePlayGamesManager;
  callback("", _manager != nullptr);
}

void GoogleAuthenticator::Authenticate(bool silent, Action<const std::string&, const Json&> callback) {
  if (Cancelled()) return callback("", {});
  // With _silent false, even a silent login may ask the player.
  _manager->Authenticate(_silent && silent, [this, callback = std::move(callback)](bool isSignedIn) {
    if (!isSignedIn) {
      TrySilent.Set(false);
      Cancelled.Set(true);
      return callback("", {});
    }
    _manager->GetAuthCode([this, callback](const std::string& code) {
      if (code.empty()) return callback("", {});
      Cancelled.Set(false);
      Json credentials = GetDataForInit();
      credentials.Set("authCode", code);
      callback("", credentials);
    });
  });
}

std::shared_ptr<AuthData> GoogleAuthenticator::GetAuthData(const Json& record) {
  return std::make_shared<GoogleAuthData>(record, *this);
}

}  // namespace Hux::Zentro
