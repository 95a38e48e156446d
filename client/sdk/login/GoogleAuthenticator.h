#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "client/sdk/login/Authenticator.h"
#include "client/sdk/login/PreferenceFlag.h"

namespace Hux::Zentro {

class GooglePlayGamesManager;

// Signs in with Google Play Games. The very first login asks the player, even if it is silent. After declining, players
// are asked again only if they choose this option in the account screen.
class GoogleAuthenticator : public Authenticator {
 public:
  static constexpr std::string_view AuthName = "google";
  static constexpr PreferenceFlag TrySilent{"g-silent", /*defaultValue=*/true};  // the silent login may ask the player
  static constexpr PreferenceFlag Skip{"g-skip"};                                // the device does not support it
  static constexpr PreferenceFlag Cancelled{"g-cancelled"};                      // the player declined

  std::string Name() const override { return std::string(AuthName); }
  AuthenticatorQuality Quality() const override { return AuthenticatorQuality::High; }
  bool IsLoggedIn() const override;
  Json GetDataForInit() const override;
  void Init(const Json& initData, Action<const std::string&, bool> callback) override;
  void Authenticate(bool silent, Action<const std::string&, const Json&> callback) override;
  std::shared_ptr<AuthData> GetAuthData(const Json& record) override;

 private:
  GooglePlayGamesManager* _manager = nullptr;
  bool _silent = true;  // whether silent logins must not ask the player
};

}  // namespace Hux::Zentro
