#pragma once

#include <string_view>
#include <vector>

#include "client/sdk/login/Authenticator.h"

namespace Hux::Zentro {

// Signs in with Facebook, which hears nothing of the game before the player has seen that this is offered.
class FacebookAuthenticator : public Authenticator {
 public:
  static constexpr std::string_view AuthName = "facebook";
  static constexpr std::string_view PREF_FACEBOOK_AUTH_ENABLED = "zentro.auth.facebook";
  static void Enable();  // the player sees it now

  std::string Name() const override { return std::string(AuthName); }
  AuthenticatorQuality Quality() const override { return AuthenticatorQuality::High; }
  bool IsLoggedIn() const override;
  void Init(const Json& initData, Action<const std::string&, bool> callback) override;
  void Authenticate(bool silent, Action<const std::string&, const Json&> callback) override;
  std::shared_ptr<AuthData> GetAuthData(const Json& record) override;

 private:
  std::vector<std::string> _scope;  // what the player must allow
  Json _initData;
};

}  // namespace Hux::Zentro
